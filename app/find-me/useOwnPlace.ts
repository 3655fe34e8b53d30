import { onScopeDispose, ref, shallowRef, watch } from 'vue'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { askPosition } from '../location/ask-position.ts'
import { followPosition } from '../location/follow-position.ts'
import type { GeoPosition } from '../location/position.ts'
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

  let watching: AbortController | undefined
  /** It has got beyond the phone's question whether it may. */
  let isFollowing = false
  function stopWatch() {
    watching?.abort()
    watching = undefined
    isFollowing = false
  }
  async function startWatch() {
    if (watching) return
    const mine = new AbortController()
    watching = mine
    const follows = await followPosition(take, mine.signal)
    if (mine.signal.aborted) return
    isFollowing = follows
    // The next start tries again.
    if (!follows) watching = undefined
    // They turned to another app while the watch began.
    if (isAway) pauseWatch()
  }
  onScopeDispose(stopWatch)

  // Whoever takes the permission back is no longer searched around, either.
  watch(permissionStatus, status => {
    if (status !== 'denied') return
    stopWatch()
    ownPosition.value = null
  })

  // Behind another app, nobody looks at the map. The phone's settings are such an app, too.
  let isAway = false
  let isPaused = false
  function pauseWatch() {
    isPaused ||= isFollowing
    if (isFollowing) stopWatch()
  }
  useWindowEvent('lu:app-state-change', async ({ detail }) => {
    isAway = !detail.isActive
    if (isAway) return pauseWatch()
    const mayFollow = isPaused || (await checkPermissions()) === 'granted'
    if (isAway || isLeft()) return
    isPaused = false
    if (mayFollow) void startWatch()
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
        if (!isAway && !isLeft()) void startWatch()
      }
      locating.value = false
    },
  }
}
