import { onScopeDispose, readonly, ref } from 'vue'
import { useWindowEvent } from '#ui/useWindowEvent.ts'

/** Whether the page is looked at: false in a tab behind others, and once somebody has left for another page. */
export function useSeen() {
  const isSeen = ref(!document.hidden)
  const look = () => {
    isSeen.value = !document.hidden
  }
  document.addEventListener('visibilitychange', look)
  onScopeDispose(() => document.removeEventListener('visibilitychange', look))
  useWindowEvent('pagehide', () => {
    isSeen.value = false
  })
  // The way back may show the page as it was left.
  useWindowEvent('pageshow', look)
  return readonly(isSeen)
}
