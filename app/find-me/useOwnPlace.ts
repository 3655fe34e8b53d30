import { ref, shallowRef, watch } from 'vue'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { askPosition } from '../location/ask-position.ts'
import type { GeoPosition } from '../location/position.ts'
import { usePositionWatch } from '../location/usePositionWatch.ts'
import { useGeolocation } from '../native/geolocation.ts'
import { useHaptics } from '../native/haptics.ts'
import { openSystemSettings } from '../native/system-settings.ts'

/** Milliseconds for which a remembered place still is a beginning. */
const DAY = 86_400_000

/**
 * Where the person is, for as long as they look at the screen and allow it. `onNews`: they are found for the first time,
 * or no longer where they were remembered.
 */
export function useOwnPlace(onNews: () => unknown) {
  const { checkPermissions, getLastKnownPosition, permissionStatus } = useGeolocation()
  const toast = useToast()
  const isLeft = useIsLeft()
  const ownPosition = shallowRef<GeoPosition | null>(null)
  const locating = ref(false)

  function take(position: GeoPosition) {
    const isNews = !ownPosition.value || ownPosition.value.stale
    ownPosition.value = position
    return isNews && onNews()
  }

  const { start: startWatch, stop: stopWatch, pause, comeBack } = usePositionWatch(take)

  // Whoever takes the permission back is no longer searched around, either.
  watch(permissionStatus, status => {
    if (status !== 'denied') return
    stopWatch()
    ownPosition.value = null
  })

  // The phone's settings are another app, too: the person may have allowed it there.
  useWindowEvent('lu:app-state-change', async ({ detail }) => {
    if (!detail.isActive) return pause()
    const mayFollow = comeBack() || (await checkPermissions()) === 'granted'
    if (mayFollow && !isLeft()) void startWatch()
  })

  return {
    ownPosition,
    locating,
    /** Takes what is remembered, and goes on from there. */
    async begin() {
      if ((await checkPermissions()) === 'denied' || isLeft()) return
      const fresh = getLastKnownPosition()
      ownPosition.value = fresh
        ? { ...fresh, stale: false }
        : (getLastKnownPosition({ maxAgeMs: DAY }) ?? null)
      void startWatch()
    },
    /** The person wants to be found. */
    async enableLocation() {
      if (locating.value) return
      locating.value = true
      const outcome = await askPosition()
      if (isLeft()) return
      if (outcome === 'denied') {
        if (!openSystemSettings()) toast.show('Enable location in your device Settings', 'error')
      } else {
        if (outcome) {
          ownPosition.value = { ...outcome, stale: false }
          void useHaptics().notification('success')
          await onNews()
        } else toast.show('Could not get your location yet — try again in a moment', 'info')
        if (!isLeft()) void startWatch()
      }
      locating.value = false
    },
  }
}
