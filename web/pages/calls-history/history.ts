import { computed, shallowReactive } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import type { CallHistoryEntry } from '#core/records/calls.ts'
import { fetchCallHistory } from './api.ts'
import { dateOf, isMissed } from './words.ts'

type Call = Readonly<CallHistoryEntry>
export type Filter = 'all' | 'missed' | 'video'

const DAY = 24 * 60 * 60_000

const initial = () => ({
  loading: true,
  error: '',
  calls: [] as readonly Call[],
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

const two = (value: number) => String(value).padStart(2, '0')
const keyOf = (date: Date) => `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`

function labelOf(date: Date): string {
  const key = keyOf(date)
  if (key === keyOf(new Date())) return 'Today'
  if (key === keyOf(new Date(Date.now() - DAY))) return 'Yesterday'
  return date.toLocaleDateString('en-US', { weekday: 'long', month: 'short', day: 'numeric' })
}

/** By the days of whoever reads, the newest first; within a day as the service has them. */
export const groupedCalls = computed(() => {
  const days = new Map<string, { label: string; calls: Call[] }>()
  for (const call of state.calls) {
    const date = dateOf(call.created_at) ?? new Date()
    const key = keyOf(date)
    const day = days.get(key) ?? { label: labelOf(date), calls: [] }
    day.calls.push(call)
    days.set(key, day)
  }
  return [...days].sort(([one], [other]) => (one < other ? 1 : -1)).map(([, day]) => day)
})
export const filteredGroupedCalls = computed(() =>
  groupedCalls.value
    .map(({ label, calls }) => ({ label, calls: calls.filter(lets[state.activeFilter]) }))
    .filter(({ calls }) => calls.length),
)
export const filteredCallCount = computed(() =>
  filteredGroupedCalls.value.reduce((sum, { calls }) => sum + calls.length, 0),
)

export async function loadHistory() {
  Object.assign(state, { loading: true, error: '' })
  try {
    const profile = await window.ProfileCache?.ensureAuthenticated()
    // The way to the sign-in has begun. Without that, the list may be had where the profile wasn't.
    if (!profile && window.ProfileCache?._redirecting) return
    void window.HeaderComponent?.ensureLoaded()?.catch(() => {})
    const found = await fetchCallHistory()
    state.calls = Array.isArray(found) ? found : []
  } catch (error) {
    state.error = shortText((error as Error)?.message, 'Could not load call history')
  }
  state.loading = false
}

/** Selecting the selected call again clears the selection. */
export function selectCall(call: Call) {
  state.selectedCall = state.selectedCall?.id === call.id ? null : call
}
