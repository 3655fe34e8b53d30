/*
 * Fills one container with either placeholder cards or a card for each person in the shared state.
 * Both renderers replace all the children of that container, so whichever ran last is what shows.
 * A card is a button that hands its person to the modal. The photo builder is exported because the
 * map's pins and the modal show faces by the same rule.
 */
import { initialOf, nameOfStatus, photoOf, statusesOf } from '#core/find-me/people.ts'
import type { FindMeUser } from '#core/records/find-me.ts'
import { element, icon } from '#web/frame/dom.ts'
import { avatarAddress } from '#web/person/avatar-address.ts'
import { openUserModal } from './modal.ts'
import { byId, state } from './state.ts'

/** Statuses on a card. */
const FEW = 3
const SKELETONS = 8

export function showSkeletonCards() {
  const card = () => {
    const lines = ['medium', 'short', 'full'].map(length => element('span', `skeleton-line ${length}`))
    const made = element('div', 'findme-skeleton', element('span', 'skeleton-photo'), ...lines)
    // Placeholders carry no content, so screen readers are told to pass over them.
    made.ariaHidden = 'true'
    return made
  }
  byId('gridContainer')!.replaceChildren(...Array.from({ length: SKELETONS }, card))
}

/** A photo, or what stands in for it. */
export function photoNode(user: FindMeUser, alt: string, otherwise: string): HTMLElement {
  const letter = element('span', 'findme-letter', otherwise)
  const src = avatarAddress(photoOf(user))
  if (!src) return letter
  const image = element('img')
  Object.assign(image, { loading: 'lazy', alt, src })
  // The letter is made beforehand, so a photo that fails to load is swapped for it in place.
  image.addEventListener('error', () => image.replaceWith(letter))
  return image
}

function tagsOf(user: FindMeUser) {
  const names = statusesOf(user).map(nameOfStatus)
  // Five statuses give three names and "+2"; exactly three give no extra tag.
  const more = names.length > FEW ? [`+${names.length - FEW}`] : []
  return [...names.slice(0, FEW), ...more].map(name => element('span', '', name))
}

function cardOf(user: FindMeUser) {
  const { nick_name, age, distance, trust_tier } = user
  const name = element('span', 'findme-name', nick_name || 'Anonymous')
  if (trust_tier) name.append(icon('shield', `filled trust-tier-${trust_tier}`))
  // A distance of 0 stays, since "0 mi" is a non-empty string by the time the filter drops blanks.
  const facts = [age, distance == null ? null : `${Math.round(distance)} mi`].filter(Boolean)
  const card = element(
    'button',
    'findme-user-card',
    element('span', 'findme-photo', photoNode(user, nick_name || 'User', initialOf(nick_name, '?'))),
    name,
    ...(facts.length ? [element('span', 'findme-facts', facts.join(' • '))] : []),
    element('span', 'findme-tags', ...tagsOf(user)),
  )
  card.type = 'button'
  card.addEventListener('click', () => openUserModal(user))
  return card
}

export const renderGrid = () => byId('gridContainer')!.replaceChildren(...state.allUsers.map(cardOf))
