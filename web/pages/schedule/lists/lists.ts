import { computed } from 'vue'
import { dayKey } from '#core/dates/days.ts'
import { isComingUp } from '#core/dates/safety.ts'
import { state, type TabId } from '../state.ts'
import { type DateItem, dateItem, receivedItem, type ScheduleItem, sentItem } from './item.ts'

export const tabs = [
  { id: 'received', label: 'Received', icon: 'mail' },
  { id: 'upcoming', label: 'Upcoming', icon: 'calendar_month' },
  { id: 'history', label: 'History', icon: 'history' },
  { id: 'sent', label: 'Sent', icon: 'send' },
] as const satisfies { id: TabId; label: string; icon: string }[]

const received = computed(() => state.receivedInvitations.map(receivedItem))
const sent = computed(() => state.sentInvitations.map(sentItem))
/** Somebody waits for an answer. */
export const isAsked = computed(() => received.value.some(({ status }) => status === 'Pending'))
/** What is over is judged when the lists have been read. */
const dates = computed(() => {
  const now = Date.now()
  return state.scheduledDates.map(date =>
    dateItem(date, !!state.feedbackSubmitted[date.scheduled_date_id], now),
  )
})
const byTime = (a: DateItem, b: DateItem) => Date.parse(a.created_at) - Date.parse(b.created_at)
export const upcomingDates = computed(() =>
  dates.value.filter(({ context }) => context === 'SCHEDULED').sort(byTime),
)
export const pastDates = computed(() =>
  dates.value.filter(({ context }) => context === 'PAST').sort((a, b) => byTime(b, a)),
)

/** Leaves what falls on the chosen day, if one is chosen. */
function onDay<Item>(
  items: Item[],
  timesOf: (item: Item) => (string | null | undefined)[] | undefined,
): Item[] {
  const day = state.selectedCalendarDate
  return day ? items.filter(item => timesOf(item)?.some(time => dayKey(time) === day)) : items
}
export const filteredUpcomingDates = computed(() =>
  onDay(upcomingDates.value, ({ selected_time }) => [selected_time]),
)
export const filteredPastDates = computed(() =>
  onDay(pastDates.value, ({ selected_time }) => [selected_time]),
)
export const filteredReceivedInvitations = computed(() =>
  onDay(received.value, ({ proposed_times }) => proposed_times),
)
export const filteredSentInvitations = computed(() =>
  onDay(sent.value, ({ _raw }) => _raw.proposed_datetimes),
)

const whole = { received, upcoming: upcomingDates, history: pastDates, sent }
const shown = {
  received: filteredReceivedInvitations,
  upcoming: filteredUpcomingDates,
  history: filteredPastDates,
  sent: filteredSentInvitations,
}
/** All that a tab holds, whatever day is chosen. */
export const tabCount = (id: TabId): number => whole[id]?.value.length ?? 0
/** The last reading didn't get it. */
export function isMissing(id: TabId): boolean {
  const { received, sent, scheduled } = state.missing
  return { received, sent, upcoming: scheduled, history: scheduled }[id]
}
export const itemsOf = (id: TabId): ScheduleItem[] => shown[id].value

/** Those that begin within a day and are still on: time to think of safety. */
export const datesWithin24h = computed(() => {
  const now = Date.now()
  return upcomingDates.value.filter(
    ({ _raw, selected_time }) => Date.parse(selected_time) > now && isComingUp(_raw, now),
  )
})
