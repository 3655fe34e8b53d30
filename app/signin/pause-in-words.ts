import { clock } from '#core/time/clock.ts'
import { formatDurationWords, pluralize } from '#ui/time.ts'

/** What is left of a pause: "1 hour 30 minutes", "1:31", "59 seconds". */
export function pauseInWords(seconds: number): string {
  if (seconds < 60) return pluralize(seconds, 'second')
  if (seconds < 3600) return clock(seconds)
  return formatDurationWords(Math.round(seconds / 60) * 60)
}
