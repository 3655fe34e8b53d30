import { computed } from 'vue'
import { dayKey } from '#core/dates/days.ts'
import * as own from '#core/dates/own-dates.ts'
import { isComingUp } from '#core/dates/safety.ts'
import { state, type TabId } from '../state.ts'
import { type DateItem, dateItem, receivedItem, type ScheduleItem, sentItem } from './item.ts'

export const tabs = [
  { id: 'received', label: 'Received', icon: 'mail' },
  { id: 'upcoming', label: 'Upcoming', icon: 'calendar_month' },
  { id: 'history', label: 'History', icon: 'history' },
  { id: 'sent', label: 'Sent', icon: 'send' },
] as const satisfies { id: TabId; label: string; icon: string }[]

/** Where the items of a tab come from. */
export const readingOf = { received: own.received, upcoming: own.dates, history: own.dates, sent: own.sent }

const received = computed(() => own.received.value.value?.map(receivedItem) ?? [])
const sent = computed(() => own.sent.value.value?.map(sentItem) ?? [])
/** Somebody waits for an answer. */
export const isAsked = computed(() => received.value.some(({ status }) => status === 'Pending'))
/** What is over is judged when the lists have been read. */
const dates = computed(() => {
  const now = Date.now()
  const toRate = own.datesToRate.value.value
  // As long as nobody knows, nobody is asked.
  const isRated = (id: number) => !toRate?.some(one => one.scheduled_date_id === id)
  return (own.dates.value.value ?? []).map(date => dateItem(date, isRated(date.scheduled_date_id), now))
})
export const allItems = computed((): ScheduleItem[] => [...received.value, ...dates.value, ...sent.value])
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
export const itemsOf = (id: TabId): ScheduleItem[] => shown[id].value

/** Those that begin within a day and are still on: time to think of safety. */
export const datesWithin24h = computed(() => {
  const now = Date.now()
  return upcomingDates.value.filter(
    ({ _raw, selected_time }) => Date.parse(selected_time) > now && isComingUp(_raw, now),
  )
})
