/*
 * Turns people into pins for the map: a round face, a popup, and what a press does. pinOf makes
 * the pin of somebody found, ownPin that of the person who looks, and both draw their face with
 * the same helper. Names and statuses are handed to element as children, not put together as
 * markup. Faces and popups are functions, so their elements are made when the map asks for them.
 */
import './pins.css'
import { initialOf, isOnline, nameOfStatus, photoOf, plainName, statusesOf } from '#core/find-me/people.ts'
import type { MapPin, Place } from '#core/globals/map.ts'
import type { FindMeUser } from '#core/records/find-me.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { openChat } from '#web/find-me/open-chat.ts'
import { element } from '#web/frame/dom.ts'
import { avatarAddress } from '#web/person/avatar-address.ts'

/** Statuses in a popup. */
const FEW = 3

/** A photo; the letter where there is none, or when it doesn't load. */
function portrait(photo: unknown, letter: string, alt = ''): Node {
  const src = avatarAddress(photo)
  if (!src) return document.createTextNode(letter)
  const image = Object.assign(element('img'), { src, alt, decoding: 'async' })
  // The letter is given as a string, which replaceWith inserts as plain text.
  image.addEventListener('error', () => image.replaceWith(letter))
  return image
}

function face(photo: unknown, letter: string, kind: string, badge: HTMLElement) {
  const withPhoto = avatarAddress(photo) && 'fm-map-pin-photo'
  // Drops the photo's class where there is no address, and an empty kind.
  const classes = ['fm-map-pin', withPhoto, kind].filter(Boolean)
  return element('span', classes.join(' '), portrait(photo, letter), badge)
}

const popupButton = (words: string, press: () => void) => {
  const button = Object.assign(element('button', 'fm-popup-button', words), { type: 'button' })
  button.addEventListener('click', press)
  return button
}

/** Opens by keys, where a press on the pin opens the person's details at once. */
function popupOf(user: FindMeUser, open: () => void) {
  const name = plainName(user)
  const { age, distance } = user
  const online = isOnline(user)
  // An age of 30 and a distance of 2.6 give "30 • 3 mi". A distance of 0 stays as "0 mi"; a
  // missing one leaves no stray dot.
  const facts = [age, distance == null ? null : `${Math.round(distance)} mi`].filter(Boolean).join(' • ')
  const popup = element(
    'div',
    'fm-popup',
    element(
      'div',
      'fm-popup-head',
      element(
        'span',
        'fm-popup-face',
        portrait(photoOf(user), initialOf(name, 'A'), `${name} profile photo`),
      ),
      element('div', 'min-w-0', element('strong', '', name), element('p', '', facts)),
    ),
    element('p', online ? 'fm-popup-online' : 'fm-popup-offline', online ? 'Online' : 'Offline'),
  )
  const statuses = statusesOf(user).slice(0, FEW)
  // Without statuses there is no empty row of tags.
  if (statuses.length)
    popup.append(
      element('div', 'fm-popup-tags', ...statuses.map(status => element('span', '', nameOfStatus(status)))),
    )
  popup.append(
    popupButton('Send Message', () => openChat(user)),
    popupButton('See more', open),
  )
  return popup
}

export function pinOf(user: FindMeUser, at: Place, open: (user: FindMeUser) => void): MapPin {
  // Read once for the name and the badge; the popup reads it again when it is built.
  const online = isOnline(user)
  return {
    at,
    size: 42,
    name: `${plainName(user)}, ${online ? 'online' : 'offline'}`,
    face: () =>
      face(
        photoOf(user),
        initialOf(user.nick_name, 'U'),
        '',
        element('span', online ? 'fm-pin-online' : 'fm-pin-offline'),
      ),
    popup: () => popupOf(user, () => open(user)),
    onPress: () => open(user),
  }
}

/**
 * Has no onPress: there are no details to open for oneself, just the popup.
 */
export const ownPin = ({ nick_name, primary_photo_url }: OwnProfile, at: Place): MapPin => ({
  at,
  size: 48,
  name: 'You',
  face: () =>
    face(
      primary_photo_url,
      initialOf(nick_name, 'You'),
      'fm-map-pin-me',
      element('span', 'fm-pin-me-badge', 'ME'),
    ),
  popup: () =>
    element('div', 'fm-popup', element('strong', '', 'You are here'), element('p', '', nick_name || 'You')),
})
