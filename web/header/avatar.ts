import { avatarAddress } from '#web/person/avatar-address.ts'
import { byId, setText } from './elements.ts'

const AVATARS = ['user-avatar', 'user-dropdown-avatar']
const NAMES = ['user-name', 'user-dropdown-name']

/** The photo that each avatar is to show, so that one that loads late doesn't replace a newer one. */
const wanted = new WeakMap<Element, string>()

const avatars = () => AVATARS.flatMap(id => byId(id) ?? [])
export const hasAvatar = () => avatars().length > 0

export function revealAvatar(avatar: Element) {
  avatar.classList.remove('elite-avatar-loading')
  avatar.classList.add('elite-avatar-ready')
}

function putPhoto(avatar: HTMLElement, address: string) {
  avatar.style.backgroundImage = `url("${address}")`
  avatar.textContent = ''
}

function putInitials(avatar: HTMLElement, name: string) {
  const { AvatarUtils } = window
  avatar.style.backgroundImage =
    AvatarUtils?.getAvatarGradient(name) ?? 'linear-gradient(135deg, #ec1380 0%, #d9116a 100%)'
  avatar.textContent = AvatarUtils?.getInitials(name) ?? [...name][0]!.toUpperCase()
}

export function setAvatarInitials(avatar: HTMLElement | null, name?: string | null) {
  if (!avatar || !name) return
  wanted.delete(avatar)
  putInitials(avatar, name)
  revealAvatar(avatar)
}

/**
 * What the avatar shows stays until the photo has loaded, and for good when it can't be had. Only where that is this very
 * photo, shown from memory, the name's initials take the place of the empty circle.
 */
export function setAvatarPhoto(avatar: HTMLElement | null, address?: string | null, name?: string) {
  if (!avatar || !address) return
  wanted.set(avatar, address)
  const settle = (hasLoaded: boolean) => () => {
    if (wanted.get(avatar) !== address) return
    if (hasLoaded) putPhoto(avatar, address)
    else if (name && avatar.style.backgroundImage.includes(address)) putInitials(avatar, name)
    revealAvatar(avatar)
  }
  const photo = new Image()
  photo.onload = settle(true)
  photo.onerror = settle(false)
  photo.src = address
}

/** Shows the person on both avatars and names. */
export function showPerson(name: string, photo: string | null) {
  setText(NAMES, name)
  for (const avatar of avatars()) {
    if (!photo) setAvatarInitials(avatar, name)
    else {
      // Not seen until the photo has loaded, or couldn't.
      if (avatar.classList.contains('elite-avatar-loading')) putInitials(avatar, name)
      setAvatarPhoto(avatar, photo, name)
    }
  }
}

/** As `showPerson`, without waiting for the photo: the browser most likely has it. */
export function showKnownPerson(name: string, photo: string | null) {
  const address = avatarAddress(photo)
  if (!address) return showPerson(name, null)
  setText(NAMES, name)
  for (const avatar of avatars()) {
    wanted.delete(avatar)
    putPhoto(avatar, address)
    revealAvatar(avatar)
  }
}

export const showName = (name: string) => setText(NAMES, name)
