import { type Ref, ref } from 'vue'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import type { GeoPosition } from '../../location/position.ts'
import { usePositionWatch } from '../../location/usePositionWatch.ts'
import { useGeolocation } from '../../native/geolocation.ts'
import { useHaptics } from '../../native/haptics.ts'
import { isNative } from '../../native/phone.ts'

/** Milliseconds for which a remembered position counts as found, and for which it still helps. */
const FRESH_POSITION_MAX_AGE_MS = 300_000
const CACHED_POSITION_MAX_AGE_MS = 86_400_000
/** Milliseconds until a watch should have found something. */
const GRACE = 8000
/** Milliseconds for a position that was asked for, and for one on coming back. */
const ONCE = 10_000
const RESUME = 5000

export type PartiesPosition = GeoPosition & { accuracy: 'gps' | 'cached' }

interface Screen {
  /** Nobody needs a position for a screen out of sight. */
  isShown: Readonly<Ref<boolean>>
  mapInteracted: Readonly<Ref<boolean>>
  /** Centres the map on the person and searches there. */
  goThere: () => void
  /** Moves the map to the person. Returns whether there is a map. */
  showHere: () => boolean
}

/** Where the person is, for the parties around them. */
export function usePartiesLocation(userLocation: Ref<PartiesPosition | null>, screen: Screen) {
  const geolocation = useGeolocation()
  const { tap } = useHaptics()
  const toast = useToast()
  const isLeft = useIsLeft()
  const locationUnavailable = ref(false)
  const locationLoading = ref(false)

  function take(position: GeoPosition, stale = false) {
    userLocation.value = { ...position, accuracy: 'gps', stale }
    locationUnavailable.value = false
  }
  function takeRemembered() {
    const fresh = geolocation.getLastKnownPosition({ maxAgeMs: FRESH_POSITION_MAX_AGE_MS })
    if (fresh) return take(fresh)
    const old = geolocation.getLastKnownPosition({ maxAgeMs: CACHED_POSITION_MAX_AGE_MS })
    if (old) userLocation.value = { ...old, accuracy: 'cached', stale: true }
  }

  const watch = usePositionWatch(find)
  async function startLocationWatch(): Promise<void> {
    const watching = await watch.start()
    if (watching === false) locationUnavailable.value = true
    if (!watching) return
    const timer = setTimeout(() => {
      locationUnavailable.value ||= !userLocation.value
    }, GRACE)
    watching.addEventListener('abort', () => clearTimeout(timer))
  }

  function find(position: GeoPosition) {
    const isNews = !userLocation.value || userLocation.value.stale
    take(position)
    if (isNews && !screen.mapInteracted.value) screen.goThere()
  }

  /** With `tells`, the person hears when nothing was found. */
  async function locateOnce(tells = false): Promise<void> {
    if (locationLoading.value) return
    locationLoading.value = true
    const position = await geolocation.getCurrentPosition({ timeout: ONCE, enableHighAccuracy: false })
    locationLoading.value = false
    if (isLeft() || !screen.isShown.value) return
    if (position) {
      take(position)
      screen.goThere()
    } else if (tells) toast.show('Location unavailable', 'info')
  }

  async function locateMe(): Promise<void> {
    void tap()
    const here = userLocation.value
    // Where somebody was yesterday is only a beginning.
    if (here && screen.showHere() && !here.stale) return
    if (locationLoading.value) toast.show('Getting your location…', 'info')
    else await locateOnce(true)
  }

  async function enableLocation(): Promise<void> {
    void tap()
    await locateOnce(true)
    if (screen.isShown.value) await startLocationWatch()
  }

  /** The person may have allowed it in the phone's settings meanwhile. */
  async function refreshLocationOnResume(): Promise<void> {
    if (userLocation.value || !screen.isShown.value) return
    if (!['granted', 'limited'].includes(await geolocation.checkPermissions())) return
    const position = await geolocation.getCurrentPosition({
      timeout: RESUME,
      enableHighAccuracy: false,
      skipPermissionCheck: true,
    })
    if (!position || userLocation.value || isLeft() || !screen.isShown.value) return
    take(position, position.stale)
    screen.goThere()
  }
  useWindowEvent('lu:app-state-change', ({ detail }) => {
    if (!isNative()) return
    if (!detail.isActive) return watch.pause()
    if (watch.comeBack() && screen.isShown.value) void startLocationWatch()
    void refreshLocationOnResume()
  })

  return {
    locationUnavailable,
    locationLoading,
    takeRemembered,
    startLocationWatch,
    stopLocationWatch: watch.stop,
    locateMe,
    enableLocation,
  }
}
