import { ref } from 'vue'
import { useWindowEvent } from '#ui/useWindowEvent.ts'

/** Milliseconds for which a moved pointer counts. A touch counts as long as the page is open. */
const LASTING = 5000

/** Whether somebody is at the page. */
export function useHumanSigns() {
  const mouseMovementDetected = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined
  const see = () => {
    mouseMovementDetected.value = true
  }
  const passive = { passive: true }
  useWindowEvent(
    'mousemove',
    () => {
      see()
      clearTimeout(timer)
      timer = setTimeout(() => {
        mouseMovementDetected.value = false
      }, LASTING)
    },
    passive,
  )
  useWindowEvent('touchstart', see, passive)
  return mouseMovementDetected
}
