/*
 * Puts a party's times and standing into words, style classes and icons. Reading and comparing
 * times is left to the core timing helpers; what is decided here is the wording and what to say
 * when a time is missing or can't be read. Functions that take `now` fall back to the current
 * time, so tests can fix the clock.
 */
import { beginsAt, endsAt, isCheckinOpen, isPast, readPartyTime } from '#core/parties/timing.ts'
import type { Party } from '#core/records/parties.ts'
import { isTier, trustTiers } from '#core/trust/tiers.ts'

const MINUTE = 60_000

/** How long ago something was; nothing for a time that can't be read. */
export function formatRelativeTime(time: string | null | undefined, now = Date.now()): string {
  const then = readPartyTime(time)?.getTime()
  if (then === undefined) return ''
  // Rounds down, so 59 and a half minutes are still "59m ago". A time in the future gives a
  // negative number and reads "just now".
  const minutes = Math.floor((now - then) / MINUTE)
  if (minutes < 1) return 'just now'
  if (minutes < 60) return `${minutes}m ago`
  const hours = Math.floor(minutes / 60)
  return hours < 24 ? `${hours}h ago` : `${Math.floor(hours / 24)}d ago`
}

/** "Sat, Mar 15, 8:00 PM" */
export function formatPartyDate(time: string | null | undefined): string {
  // No time at all is "TBD", while text that can't be read as a time is shown as it stands.
  if (!time) return 'TBD'
  return (
    readPartyTime(time)?.toLocaleString('en-US', {
      weekday: 'short',
      month: 'short',
      day: 'numeric',
      hour: 'numeric',
      minute: '2-digit',
    }) ?? time
  )
}

export type PartyStatus = 'Active' | 'Upcoming' | 'Past' | 'Draft'

/** Whoever gives no end isn't expected to go on: such a party is past from its start on. */
export function getPartyStatusLabel(party: Partial<Party>, now = Date.now()): PartyStatus {
  // The order of the checks matters: a missing date makes a draft, but a date that is there and
  // can't be read falls through to "Past". The end only counts once the party has begun, and its
  // very last moment is still "Active".
  if (!party.party_date) return 'Draft'
  const start = beginsAt(party)
  const end = endsAt(party)
  if (start === undefined) return 'Past'
  if (start > now) return 'Upcoming'
  return end !== undefined && now <= end ? 'Active' : 'Past'
}

const statuses: Record<PartyStatus, { style: string; icon: string }> = {
  Active: { style: 'manage-status-active', icon: 'play_circle' },
  Upcoming: { style: 'manage-status-upcoming', icon: 'event_upcoming' },
  Past: { style: 'manage-status-past', icon: 'history' },
  Draft: { style: 'manage-status-draft', icon: 'edit_note' },
}
export const getPartyStatusClass = (party: Partial<Party>) => statuses[getPartyStatusLabel(party)].style
export const getPartyStatusIcon = (party: Partial<Party>) => statuses[getPartyStatusLabel(party)].icon

/**
 * Without a start that can be read, a party doesn't count as past here, whatever `isPast` says.
 */
export const isPartyInPast = (party: Partial<Party>, now?: number): boolean =>
  beginsAt(party) !== undefined && isPast(party, now)
export const isInCheckinWindow = isCheckinOpen

/**
 * A tier that isn't known here is shown under the name it came with.
 */
export const trustTierLabel = (tier: string): string => (isTier(tier) ? trustTiers[tier].label : tier)
