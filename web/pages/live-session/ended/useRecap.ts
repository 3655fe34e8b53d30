import { shallowRef } from 'vue'
import { fetchSummary } from '#core/live/api.ts'
import { readCount } from '#web/live/read-count.ts'

/** "1h 2m", "0m 59s". */
export function lasted(told: unknown): string {
  const seconds = readCount(told)
  const minutes = Math.floor(seconds / 60)
  return minutes < 60 ? `${minutes}m ${seconds % 60}s` : `${Math.floor(minutes / 60)}h ${minutes % 60}m`
}

/** The numbers of a stream that is over. Only its host gets them. */
export function useRecap(id: string) {
  const recap = shallowRef<{ id: string; label: string; value: string }[]>()
  fetchSummary(id)
    .then(summary => {
      if (!summary) return
      const count = (value: unknown) => readCount(value).toLocaleString()
      recap.value = [
        { id: 'summary-duration', label: 'on air', value: lasted(summary.duration_seconds) },
        { id: 'summary-peak-viewers', label: 'peak viewers', value: count(summary.peak_viewers) },
        { id: 'summary-hearts', label: 'hearts', value: count(summary.hearts_count) },
        { id: 'summary-gift-coins', label: 'coins in gifts', value: count(summary.gifts_total_coins) },
        { id: 'summary-new-matches', label: 'new matches', value: count(summary.new_matches_count) },
        { id: 'summary-messages', label: 'messages', value: count(summary.messages_count) },
      ]
    })
    // Everybody else is refused, and the page says all that there is to say.
    .catch(() => {})
  return recap
}
