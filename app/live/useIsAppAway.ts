import { computed, ref } from 'vue'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { useAppLock } from '../lock/useAppLock.ts'

/** Whether nobody can see the app: the phone shows something else, or the app asks first who is there. */
export function useIsAppAway() {
  const { isLocked } = useAppLock()
  // A stream may begin right after its host has locked the phone.
  const isAway = ref(document.hidden)
  useWindowEvent('lu:app-state-change', ({ detail }) => {
    isAway.value = !detail.isActive
  })
  return computed(() => isAway.value || isLocked.value)
}
