import { computed, shallowReactive } from 'vue'
import { fetchCallHistory } from '#core/calls/api.ts'
import { dateOf } from '#core/calls/when.ts'
import { dayKey, dayOf, daysOn } from '#core/dates/days.ts'
import { reading } from '#core/page/reading.ts'
import type { CallHistoryEntry } from '#core/records/calls.ts'
import { isMissed } from './words.ts'

type Call = Readonly<CallHistoryEntry>
export type Filter = 'all' | 'missed' | 'video'

export const history = reading(fetchCallHistory)

const initial = () => ({
  isReady: false,
  activeFilter: 'all' as Filter,
  selectedCall: null as Call | null,
})
export const state = shallowReactive(initial())

/** For tests. */
export const resetState = () => Object.assign(state, initial())

const lets: Record<Filter, (call: Call) => boolean> = {
  all: () => true,
  missed: isMissed,
  video: ({ call_type }) => call_type === 'video',
}

/** How a day is called on another one. Both are keys. */
export function labelOf(day: string, today: string): string {
  if (day === today) return 'Today'
  if (day === daysOn(today, -1)) return 'Yesterday'
  return dayOf(day).toLocaleDateString('en-US', { weekday: 'long', month: 'short', day: 'numeric' })
}

/** By the days of whoever reads, the newest first; within a day as the service has them. */
export const groupedCalls = computed(() => {
  const days = new Map<string, Call[]>()
  for (const call of history.value.value ?? []) {
    const day = dayKey(dateOf(call.created_at) ?? new Date())
    days.set(day, [...(days.get(day) ?? []), call])
  }
  return [...days].sort(([one], [other]) => (one < other ? 1 : -1)).map(([day, calls]) => ({ day, calls }))
})
export const filteredGroupedCalls = computed(() =>
  groupedCalls.value
    .map(({ day, calls }) => ({ day, calls: calls.filter(lets[state.activeFilter]) }))
    .filter(({ calls }) => calls.length),
)
export const filteredCallCount = computed(() =>
  filteredGroupedCalls.value.reduce((sum, { calls }) => sum + calls.length, 0),
)

export async function start() {
  const profile = await window.ProfileCache?.ensureAuthenticated().catch(() => null)
  // The way to the sign-in has begun. Without that, the list may be had where the profile wasn't.
  if (!profile && window.ProfileCache?._redirecting) return
  void window.HeaderComponent?.ensureLoaded()?.catch(() => {})
  state.isReady = true
}

/** Selecting the selected call again clears the selection. */
export function selectCall(call: Call) {
  state.selectedCall = state.selectedCall?.id === call.id ? null : call
}
