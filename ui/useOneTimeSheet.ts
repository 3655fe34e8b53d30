import { ref, watch } from 'vue'
import { useLater } from './useLater.ts'

/** Milliseconds that a sheet gets to slide out before its host takes it away. */
const FAREWELL = 300

/**
 * For a sheet that its host creates open and destroys when it is told to: once the sheet has closed, in whatever way,
 * `tell` runs, with whether its work was done.
 */
export function useOneTimeSheet(tell: (isDone: boolean) => void) {
  const isOpen = ref(true)
  const later = useLater()
  let isDone = false
  watch(isOpen, open => open || later(() => tell(isDone), FAREWELL))

  function close(done = false) {
    isDone ||= done
    isOpen.value = false
  }
  return { isOpen, close }
}
