import { watch } from 'vue'
import { useScreenInFront } from '#ui/screen.ts'
import { startPolling, stopPolling } from './quick-match-counts.ts'

/** Screens that show the counts: one slides in before the other has gone. */
let showing = 0

/** Keeps the counts of people who search and play fresh as long as the calling screen lies in front. */
export function useFreshCounts() {
  watch(
    useScreenInFront(),
    (isInFront, _before, onCleanup) => {
      if (!isInFront) return
      if (++showing === 1) startPolling()
      onCleanup(() => {
        if (!--showing) stopPolling()
      })
    },
    { immediate: true },
  )
}
