/*
 * Shows a person's card as a dialog with ways to ask for a date, write a message or report.
 * Opening draws the head and a placeholder at once, then `loadData` fills in the rest while a
 * listener keeps the online dot current. The listener is the one piece of state shared between
 * openings, and the `closing` hook ends it. Each opening has its own elements and its own copy of
 * the options, so a late reply changes only the card it was asked for.
 */
import type { ProfileModalOptions } from '#core/globals/modals.ts'
import { fetchPerson, fetchTrust } from '#core/person/api.ts'
import { element, icon } from '../frame/dom.ts'
import { direct } from '../http/direct.ts'
import { modalKind } from '../modal/kind.ts'
import { button, cross } from '../modal/parts.ts'
import { placeholder, renderDetails, TIER_COLORS, trustOf } from './details.ts'
import { cardHead } from './head.ts'
import { bindPresenceListener } from './presence.ts'

/**
 * Holds the listener of the open card only, so a new one may be stored only after the old one has
 * ended.
 */
let unbindPresenceListener: (() => void) | undefined
const modal = modalKind('profile-modal', {
  closing() {
    unbindPresenceListener?.()
    unbindPresenceListener = undefined
  },
})

async function loadData(
  person: ProfileModalOptions,
  head: ReturnType<typeof cardHead>,
  details: HTMLElement,
  date: HTMLButtonElement,
) {
  const { profileSecureId } = person
  details.replaceChildren(placeholder())
  const failed = () => {
    const retry = button('Retry', 'quiet', () => {
      // The button goes, and the focus would go with it.
      details.focus()
      loadData(person, head, details, date)
    })
    const words = element('p', 'font-semibold', 'Could not load profile')
    const sign = icon('error', 'text-[40px] text-ink-3')
    details.replaceChildren(element('div', 'grid justify-items-center gap-3 py-4', sign, words, retry))
  }
  try {
    // A failed request becomes null, so one of the two can fail without taking the other with it.
    // Only when both bring nothing does the card show the error and the retry button.
    const known = <T>(asked: Promise<T | null>): Promise<Partial<T> | null> => asked.catch(() => null)
    const found = await Promise.all([
      known(fetchPerson(profileSecureId, direct)),
      known(fetchTrust(profileSecureId, direct)),
    ])
    if (!found.some(Boolean)) return failed()
    const [profile, trust] = [found[0] ?? {}, found[1] ?? {}]
    // Lists of matches and gifts know people by their secure id only, but an invitation goes by the number.
    person.userId ??= profile.user_id
    // The button stays disabled if the profile brought no number either.
    date.disabled = !person.userId
    head.showAge(profile.age)
    head.showTrust(trustOf(profile, trust))
    details.replaceChildren(...renderDetails(profile, trust))
  } catch (error) {
    console.error('ProfileModal load error:', error)
    failed()
  }
}

// The narrowest phones have room for the words only.
const sign = 'text-[20px] max-[340px]:hidden'
/**
 * Closes the card first, which also ends the presence listener before the page changes.
 */
function go(page: string, query: Record<string, unknown>) {
  modal.close()
  window.NavigationUtils?.navigateTo?.(page, query)
}
function dateButton(person: ProfileModalOptions) {
  // The ids are read at the click, not when the button is made, so a number that `loadData` has
  // filled in since then is used.
  const date = button('Ask on Date', 'primary', () =>
    go('schedule', { inviteUserId: person.userId, inviteProfile: person.profileSecureId }),
  )
  date.prepend(icon('calendar_month', `filled ${sign}`))
  date.disabled = !person.userId
  return date
}

function actions(person: ProfileModalOptions, date: HTMLButtonElement) {
  const { profileSecureId, nickname, context } = person
  const message = button('Message', 'quiet', () => go('messages', { with: profileSecureId }))
  message.prepend(icon('send', sign))
  const report = button('', 'quiet', () =>
    window.ReportModal?.open({
      userId: person.userId == null ? undefined : Number(person.userId),
      profileSecureId,
      userNickname: nickname || 'User',
      onSubmitted: () => {},
    }),
  )
  report.classList.add('flex-none!', 'w-13', 'px-0!')
  report.title = report.ariaLabel = 'Report User'
  report.append(icon('flag'))
  for (const wide of [date, message]) wide.classList.add('flex-auto!', 'gap-1.5!', 'px-2.5!')
  message.classList.add('min-w-max')
  // A card opened from the messages has no button that leads there again.
  return element('div', 'foot gap-2! pt-4!', date, ...(context === 'messages' ? [] : [message]), report)
}

window.ProfileModal = Object.assign(modal, {
  TIER_COLORS,

  open(options: ProfileModalOptions) {
    // Ends the listener of a card that is still open, before a new one takes its place in the
    // shared variable.
    modal.close()
    const { profileSecureId, userId } = options
    if (!profileSecureId) return
    // `loadData` writes the user id into this object; the copy keeps the caller's options
    // unchanged.
    const person = { ...options }
    const head = cardHead(options)
    const date = dateButton(person)
    const details = element('div', 'content min-h-24')
    details.role = 'region'
    details.ariaLabel = 'Details'
    // So that the keyboard can scroll it.
    details.tabIndex = 0
    const corner = cross(modal.close)
    corner.classList.add('bg-black/50', 'text-white!')
    modal._show(
      element('div', 'card max-h-[85dvh]! max-w-96', corner, head.element, details, actions(person, date)),
    )
    // Isn't awaited, so presence is followed while the requests still run. It handles its own
    // errors.
    loadData(person, head, details, date)
    unbindPresenceListener = bindPresenceListener(userId, profileSecureId, head.showOnline)
  },
})
