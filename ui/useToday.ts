import { computed } from 'vue'
import { dayKey } from '#core/dates/days.ts'
import { useClock } from './useClock.ts'

/** The key of the day that it is here, for words like "Today": it moves on at midnight, and with whoever travels. */
export function useToday() {
  const now = useClock()
  return computed(() => dayKey(now.value))
}
