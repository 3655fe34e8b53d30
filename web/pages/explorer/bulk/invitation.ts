/*
 * Holds one date invitation for many people and sends it. Text, times and the sending flag live in
 * `invitation`, while people, gifts and places have stores of their own. Times are typed or taken
 * from the weekly availability, and end in the same list. Sending passes the gate, checks form and
 * times, and posts through `gifts.send`, which makes a payment of it when gifts are chosen.
 * Success empties people, times and gifts; a failure keeps the form, except for people found to be
 * invited after an unclear one.
 */
import { computed, shallowReactive } from 'vue'
import { fetchAvailability } from '#core/dates/api.ts'
import { inviteMany } from '#core/discovery/api.ts'
import { upcomingTimes } from '#core/discovery/bulk-dates.ts'
import { isUnclear } from '#core/errors/unclear.ts'
import type { WeeklyAvailability } from '#core/records/dates.ts'
import { useToast } from '#ui/useToast.ts'
import { direct } from '#web/http/direct.ts'
import { storedToken } from '#web/session/tokens.ts'
import { passGate } from '../contact/gate.ts'
import { refreshWalletBalance } from '../contact/purse.ts'
import { requestShown } from '../search/search.ts'
import { state } from '../state.ts'
import { chooseGifts, whyNot } from './gifts.ts'
import { isInvited, loadPendingInvitationReceivers } from './invited.ts'
import { places, searchKind } from './places.ts'
import { chooseRecipients } from './recipients.ts'
import { asProposed, isAhead } from './times.ts'
import { dominantInterest, venueFor } from './venue.ts'

/** One date invitation for many. */
export const invitation = shallowReactive({
  proposedDatetimes: [] as readonly string[],
  /** In the date field: local, not among the proposed ones yet. */
  newProposedDatetime: '',
  scheduleMessage: '',
  invitorAvailability: [] as WeeklyAvailability,
  isSendingSchedule: false,
})
export const recipients = chooseRecipients(({ id }) => isInvited(id))
/**
 * Passed as a function, so the bill follows the number of people picked.
 */
export const gifts = chooseGifts(() => recipients.picked.ids.length)

/**
 * A time that is only typed is enough, listed or not. The flag keeps a second send from starting
 * during the first.
 */
export const canSendScheduleInvitations = computed(
  () =>
    recipients.picked.ids.length > 0 &&
    places.scheduleLocations.length > 0 &&
    (invitation.proposedDatetimes.length > 0 || !!invitation.newProposedDatetime.trim()) &&
    !invitation.isSendingSchedule,
)

export const dominantScheduleInterest = computed(() =>
  dominantInterest(state.searchResults, recipients.picked.ids),
)
export const suggestedVenueType = computed(
  () => dominantScheduleInterest.value && venueFor(dominantScheduleInterest.value),
)
export function applyInterestLocationHint() {
  if (suggestedVenueType.value) searchKind(suggestedVenueType.value)
}

export async function loadInvitorAvailability() {
  // Without a token nothing is asked, and the availability stays as it was.
  if (!storedToken()) return
  // A failed request and an answer that is no list both end as an empty week.
  const week = await fetchAvailability(direct).catch(() => null)
  invitation.invitorAvailability = Array.isArray(week) ? week : []
}

const sayPast = () => useToast().show('Please select a future date/time', 'error')

export function addProposedDatetime() {
  const time = asProposed(invitation.newProposedDatetime)
  if (!time) return
  if (!isAhead(time)) return sayPast()
  // The list is replaced rather than pushed to: `shallowReactive` notices the assignment, not a
  // change inside the array.
  invitation.proposedDatetimes = [...invitation.proposedDatetimes, time]
  invitation.newProposedDatetime = ''
}
export function removeProposedDatetime(index: number) {
  invitation.proposedDatetimes = invitation.proposedDatetimes.filter((_, n) => n !== index)
}

export function suggestFromAvailability() {
  const { invitorAvailability, proposedDatetimes } = invitation
  if (!invitorAvailability.length) return
  // Compared as ISO strings, so a time already listed isn't added twice. With the 16th listed and
  // the 16th and 21st upcoming, only the 21st is fresh.
  const times = upcomingTimes(invitorAvailability, new Date()).map(time => time.toISOString())
  const all = [...new Set([...proposedDatetimes, ...times])]
  const fresh = all.filter(time => !proposedDatetimes.includes(time))
  invitation.proposedDatetimes = [...proposedDatetimes, ...fresh]
  const count = fresh.length
  if (count) useToast().show(`Added ${count} time${count === 1 ? '' : 's'} from your availability`, 'success')
  else useToast().show('No available slots in the next 7 days', 'info')
}

/** The answer got lost: whoever was invited all the same isn't invited again. */
async function leaveInvited() {
  // Awaited first, because `isInvited` in the next step relies on the list read here.
  await loadPendingInvitationReceivers()
  for (const id of recipients.picked.ids) if (isInvited(id)) recipients.toggle(id)
}

export async function sendBulkScheduleInvitation() {
  if (!passGate('schedule_date', 'bulk-schedule')) return
  if (!canSendScheduleInvitations.value) return
  const { proposedDatetimes, newProposedDatetime, scheduleMessage } = invitation
  // The typed time counts only while none is listed; beside a listed one it isn't sent.
  const times = proposedDatetimes.length ? [...proposedDatetimes] : [asProposed(newProposedDatetime)]
  // A time that was ahead when it was added may have passed.
  if (!times.every(time => isAhead(time))) return sayPast()
  const { show } = useToast()
  // A copy, so the payment, the request and the fallback count speak of the same people even if
  // the picks change during the send.
  const people = [...recipients.picked.ids]
  const text = scheduleMessage.trim()
  // Noted now, as a success clears the gifts before the wallet is refreshed.
  const hasGifts = gifts.ids.value.length > 0
  invitation.isSendingSchedule = true
  try {
    const reply = await gifts.send('date', people, present =>
      inviteMany(
        {
          recipient_profile_secure_ids: people,
          schedule_data: { proposed_datetimes: times, locations: [...places.scheduleLocations] },
          ...(text && { invitation_message: text }),
          search_criteria: requestShown(),
          ...present,
        },
        direct,
      ),
    )
    const result = reply ?? {}
    // A count of 0 is kept and means nobody; only a count left out falls back to the number of
    // people asked.
    const count = result.recipients_count ?? people.length
    // Nobody got one: the form stays for others.
    if (!count) return show('No new recipients (all already invited)', 'info')
    // Checked by type, so that 0 is still told as "(0 left today)".
    const left = result.daily_limit?.remaining
    const rest = typeof left === 'number' ? ` (${left} left today)` : ''
    // The wallet may tell that they went out, but not to how many.
    const line = reply
      ? `Date invitations sent to ${count} recipients!${rest}`
      : 'Your invitations and gifts were sent.'
    show(line, 'success')
    recipients.unselectAll()
    invitation.proposedDatetimes = []
    // What was written during the send is for the next ones.
    if (invitation.scheduleMessage === scheduleMessage) invitation.scheduleMessage = ''
    gifts.clear()
  } catch (error) {
    console.error('Error sending bulk schedule invitations:', error)
    show(whyNot(error, 'Failed to send invitations', 'Network error. Please try again.'), 'error')
    // Only an unclear error leaves open whether the invitations went out. After a plain refusal
    // the picks stay untouched.
    if (isUnclear(error)) await leaveInvited()
  } finally {
    // Runs after the early return for nobody, too. With gifts the balance is read again even after
    // a failure.
    invitation.isSendingSchedule = false
    if (hasGifts) void refreshWalletBalance()
  }
}
