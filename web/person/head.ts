/*
 * Builds the top of a person's card from the options the dialog was opened with, so it can be
 * shown before any request ends. What arrives later goes in through the returned functions, which
 * change the same elements in place: presence, trust and age. The caller inserts `element` once
 * and keeps the functions for as long as the card is open.
 */
import type { ProfileModalOptions } from '#core/globals/modals.ts'
import { element, icon } from '../frame/dom.ts'
import { photoAddress } from './avatar-address.ts'
import { type Trust, tierColours } from './details.ts'

/** The photo with the name on it; everything here is known before the first reply. */
export function cardHead({ nickname, profileImage, onlineStatus }: ProfileModalOptions) {
  const name = nickname || 'User'
  // Spreading splits the name by code points, so an emoji at its start isn't cut in half. The
  // fallback above keeps the name from being empty, so there is a first character.
  const initial = element(
    'div',
    'grid size-full place-items-center bg-linear-to-br from-primary to-secondary text-8xl font-extrabold text-white',
    [...name][0]!.toUpperCase(),
  )
  initial.ariaHidden = 'true'
  const photo = element('div', 'absolute inset-0', initial)
  const address = photoAddress(profileImage)
  if (address) {
    // The photo lies over the initial. When it fails to load it is removed, and the initial shows
    // again.
    const image = element('img', 'absolute inset-0 size-full object-cover object-top')
    image.alt = ''
    image.addEventListener('error', () => image.remove(), { once: true })
    image.src = address
    photo.append(image)
  }

  const badge = element('span')
  const drawBadge = (label: string, tier: string) => {
    const { bg, text } = tierColours(tier)
    badge.className = `type-caption absolute top-4 left-4 flex items-center gap-1 overflow-hidden rounded-full bg-surface ${text}`
    const sign = icon('shield', 'filled text-[16px]')
    badge.replaceChildren(element('span', `flex items-center gap-1 px-3 py-1.5 ${bg}`, sign, label))
  }
  // Until the score arrives the badge wears the colours of a new member.
  drawBadge('Loading...', 'new')

  const age = element('span')
  const title = element('h2', 'truncate text-white', name, age)
  const dot = element('span', 'size-3 flex-none rounded-full bg-success ring-2 ring-black/40')
  dot.role = 'img'
  dot.ariaLabel = 'Online'
  const showOnline = (online: boolean) => {
    dot.hidden = !online
  }
  // Other values, a missing status among them, start without the dot.
  showOnline(onlineStatus === true || onlineStatus === 'online')
  const foot = element(
    'div',
    'absolute inset-x-0 bottom-0 flex items-center gap-2 bg-linear-to-t from-black/90 to-transparent px-5 pt-10 pb-4',
    title,
    dot,
  )

  return {
    element: element('div', 'relative h-[min(22rem,60dvh-6.5rem)] flex-none', photo, badge, foot),
    showOnline,
    showTrust: ({ score, tier }: Trust) => drawBadge(`${score}% Trust`, tier),
    // An unknown age, or 0, adds nothing after the name; 30 adds ", 30".
    showAge(years?: number | null) {
      if (years) age.textContent = `, ${years}`
    },
  }
}
