import { computed } from 'vue'
import { dayKey, isSameMonth, type Month, monthOf, monthsOn } from '#core/dates/days.ts'
import { dates, received } from '#core/dates/own-dates.ts'
import { formatDay } from '../format.ts'
import { isOver } from '../lists/item.ts'
import { state } from '../state.ts'

const MONTHS = 'January February March April May June July August September October November December'.split(
  ' ',
)
/** Six weeks: as many as a month can touch. */
const CELLS = 42

export type DayEvent = 'upcoming' | 'past' | 'cancelled' | 'invitation'

const shown = computed<Month>(() => ({ year: state.calendarYear, month: state.calendarMonth }))
export const calendarLabel = computed(() => `${MONTHS[state.calendarMonth]} ${state.calendarYear}`)
export const calendarFilterLabel = computed(() => formatDay(state.selectedCalendarDate))

/** Whole weeks from Sunday on, with the days of the months around it. */
export function daysAround({ year, month }: Month, now = Date.now()) {
  const before = new Date(year, month, 1).getDay()
  return Array.from({ length: CELLS }, (_, n) => {
    const date = new Date(year, month, 1 - before + n)
    const dateStr = dayKey(date)
    const inMonth = date.getMonth() === month
    return { day: date.getDate(), dateStr, inMonth, isToday: inMonth && dateStr === dayKey(now) }
  })
}
/** `now` moves at midnight for a page that is left open. */
export const calendarDays = (now: number) => daysAround(shown.value, now)
export const isCurrentMonth = (now: number) => isSameMonth(shown.value, monthOf(now))

/** What marks each day, by its key. Invitations that the person has sent mark none. */
export const calendarEvents = computed(() => {
  const now = Date.now()
  const events = new Map<string, Set<DayEvent>>()
  function mark(time: string, event: DayEvent) {
    const day = dayKey(time)
    if (day) events.set(day, (events.get(day) ?? new Set()).add(event))
  }
  for (const date of dates.value.value ?? []) {
    const event = date.status === 'Cancelled' ? 'cancelled' : isOver(date, now) ? 'past' : 'upcoming'
    mark(date.datetime, event)
  }
  for (const { proposed_datetimes } of received.value.value ?? [])
    for (const time of proposed_datetimes ?? []) mark(time, 'invitation')
  return events
})
export const getDayEvents = (dateStr: string) => calendarEvents.value.get(dateStr)

function show({ year, month }: Month) {
  state.calendarYear = year
  state.calendarMonth = month
}
export const calendarPrev = () => show(monthsOn(shown.value, -1))
export const calendarNext = () => show(monthsOn(shown.value, 1))
export function calendarToday() {
  show(monthOf(Date.now()))
  clearDateFilter()
}

/** Chosen again, a day is let go. */
export function selectCalendarDate(dateStr: string) {
  state.selectedCalendarDate = state.selectedCalendarDate === dateStr ? null : dateStr
}
export function clearDateFilter() {
  state.selectedCalendarDate = null
}
