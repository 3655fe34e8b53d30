import { ref } from 'vue'
import { discoveryTabKeys } from '#core/storage/discovery.ts'
import type { GeoPosition } from '../location/position.ts'
import { useGeolocation } from '../native/geolocation.ts'
import { openSystemSettings } from '../native/system-settings.ts'
import { useToast } from '../ui/useToast.ts'
import { tabFlag } from './tab-flag.ts'
import { useExplorerDeck } from './useExplorerDeck.ts'

/** Milliseconds that the silent look for a position may take, and the one that the person asked for. */
const PATIENCE = 8000
const LONG_PATIENCE = 25_000
const FIX = 12_000

const { coordinates, fetchProfiles } = useExplorerDeck()
const { checkPermissions, requestPermissions, getCurrentPosition, getLastKnownPosition } = useGeolocation()
const { show } = useToast()

/** Whether the person has said yes or no: they aren't asked again until the app restarts. */
const [isAsked, setAsked] = tabFlag(discoveryTabKeys.locationAsked)
const isLocating = ref(false)

/** Counts the sign-outs: a position that was asked for before one starts no search. */
let person = 0
window.addEventListener('lu:logout', () => {
  person++
  isLocating.value = false
})

function take({ lat, lng }: GeoPosition): boolean {
  const before = coordinates.value
  coordinates.value = { latitude: lat, longitude: lng }
  return before?.latitude !== lat || before.longitude !== lng
}

/** What `attempt` gives within `limit` milliseconds, else `late`. */
async function within<T, L>(limit: number, attempt: Promise<T>, late: L): Promise<T | L> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const tooLate = new Promise<L>(resolve => {
    timer = setTimeout(() => resolve(late), limit)
  })
  return Promise.race([attempt, tooLate]).finally(() => clearTimeout(timer))
}

/** Lets the first search start from the last known position. */
function seedPosition() {
  const known = getLastKnownPosition()
  if (known) take(known)
}

/** Takes a fresh position where the app may: asks for no permission, shows nothing, never fails. */
async function locateForDeck() {
  const asking = person
  const attempt = async () =>
    (await checkPermissions()) === 'granted'
      ? getCurrentPosition({ timeout: PATIENCE, enableHighAccuracy: false, skipPermissionCheck: true })
      : undefined
  const found = await within(PATIENCE, attempt(), undefined).catch(() => undefined)
  if (!found || found.stale || asking !== person) return
  setAsked()
  if (take(found)) await fetchProfiles(true)
}

async function askAndLocate(): Promise<GeoPosition | 'denied' | undefined> {
  const known = await checkPermissions()
  if (known === 'denied' || (known !== 'granted' && (await requestPermissions()) === 'denied'))
    return 'denied'
  return getCurrentPosition({ timeout: FIX, enableHighAccuracy: false, skipPermissionCheck: true })
}

/** The person wants to be found: asks the phone, and says how it went. */
async function enableLocation() {
  if (isLocating.value) return
  const asking = person
  isLocating.value = true
  try {
    const outcome = await within(LONG_PATIENCE, askAndLocate(), undefined).catch(() => undefined)
    if (asking !== person) return
    if (outcome === 'denied') {
      setAsked()
      if (!openSystemSettings()) show('Enable location in your device Settings', 'error')
    } else {
      const position = outcome ?? getLastKnownPosition()
      if (position) {
        take(position)
        setAsked()
        if (position.stale) show('Using your last known location', 'info')
        else show('Location enabled', 'success')
      } else show('Could not get your location yet. Try again or use your profile location.', 'info')
    }
    await fetchProfiles(true)
  } catch {
    show('Location unavailable', 'info')
  } finally {
    if (asking === person) isLocating.value = false
  }
}

/** Where the deck searches from, and what the person said about it. */
export const useExplorerLocation = () => ({
  isAsked,
  isLocating,
  declineLocation: setAsked,
  seedPosition,
  locateForDeck,
  enableLocation,
})
