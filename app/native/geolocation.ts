import { readonly, ref } from 'vue'
import { locationKeys } from '#core/storage/location.ts'
import { within } from '#core/time/within.ts'
import { type GeoPosition, toPosition } from '../location/position.ts'
import { hasSession } from '../session/check-auth.ts'
import { personal } from '../session/personal.ts'
import { refusal } from './permission.ts'
import { hasPlugin, isNative, plugin } from './phone.ts'

/** Milliseconds that a remembered position counts as the present one. */
const LAST_KNOWN = 300_000
/** Milliseconds old that a fix of the platform may be. */
const FRESH = 60_000
/** Milliseconds that a fix may take, and those that the platform gets on top to say that it failed. */
const FIX = 10_000
const GRACE = 5000
/** Milliseconds for the phone's word on the permission, and for the person's. */
const CHECK = 5000
const REQUEST = 10_000

/** Android's words for a phone whose location is switched off, and stays so. */
const SWITCHED_OFF = 'OS-PLUG-GLOC-0007'
const LEFT_OFF = 'OS-PLUG-GLOC-0009'

const UNAVAILABLE = 'Geolocation not available'
const REFUSED = 'Location permission denied. Enable it in Settings.'

type Fix = Pick<GeolocationPosition, 'timestamp'> & {
  coords: Pick<GeolocationCoordinates, 'latitude' | 'longitude' | 'accuracy'>
}
interface Permissions {
  location?: string
  coarseLocation?: string
}
interface GeolocationPlugin {
  checkPermissions(): Promise<Permissions>
  requestPermissions(): Promise<Permissions>
  getCurrentPosition(options: PositionOptions): Promise<Fix>
  watchPosition(
    options: PositionOptions,
    report: (fix: Fix | null, failure?: unknown) => void,
  ): Promise<string>
  clearWatch(options: { id: string }): Promise<void>
}
interface LocationOptions extends PositionOptions {
  /** The caller knows that the app may ask. */
  skipPermissionCheck?: boolean
  /** The positions are for the caller's eyes: what is remembered goes to the backend, too. */
  passing?: boolean
}

const lastPosition = personal<GeoPosition | undefined>(() => undefined)
/** In the platform's words: "granted", "denied", "prompt" … */
const permissionStatus = ref('unknown')
const isLoading = ref(false)
const error = ref<string>()

/** `null` for good once the shell turns out to lack the plugin or a part of it. */
let loaded: GeolocationPlugin | null | undefined

function shell(): GeolocationPlugin | null {
  if (loaded !== undefined || !isNative()) return loaded ?? null
  loaded = hasPlugin('Geolocation') ? plugin<GeolocationPlugin>('Geolocation') : null
  if (loaded) console.log('[geo] native plugin loaded')
  else console.warn('[geo] plugin-load failed; using web fallback')
  return loaded
}

/** Whether the shell lacks what was asked of it. It isn't asked again then. */
function isMissing(failure: unknown): boolean {
  if (Object(failure).code !== 'UNIMPLEMENTED') return false
  loaded = null
  console.warn("[geo] not implemented by the shell; using the web view's location service")
  return true
}

async function inTime<T>(limit: number, work: Promise<T>): Promise<T> {
  const answer = await within(limit, work)
  if (answer === undefined) throw new Error(`Timed out after ${limit}ms`)
  return answer
}

const askWebView = (options: PositionOptions) =>
  new Promise<Fix>((resolve, reject) => navigator.geolocation.getCurrentPosition(resolve, reject, options))

/** Remembers what the platform found, unless it is only `passing`. Nothing when that is no place. */
function record(fix: Fix | null, passing = false): GeoPosition | undefined {
  const { latitude: lat, longitude: lng, accuracy: accuracyMeters } = fix?.coords ?? {}
  const position = toPosition({ lat, lng, accuracyMeters, timestamp: fix?.timestamp })
  if (!position) return
  permissionStatus.value = 'granted'
  if (passing) return position
  lastPosition.value = position
  try {
    // It may come after a sign-out, which is to leave nothing behind.
    if (hasSession()) localStorage.setItem(locationKeys.lastPosition, JSON.stringify(position))
  } catch {}
  return position
}

function readStored(): GeoPosition | undefined {
  try {
    return toPosition(JSON.parse(localStorage.getItem(locationKeys.lastPosition) ?? 'null'))
  } catch {}
}

function getLastKnownPosition({ maxAgeMs = LAST_KNOWN } = {}): GeoPosition | undefined {
  const isRecent = (position?: GeoPosition) => position && Date.now() - position.timestamp <= maxAgeMs
  if (!isRecent(lastPosition.value)) {
    const stored = readStored()
    if (!isRecent(stored)) return
    lastPosition.value = stored
  }
  return { ...lastPosition.value!, stale: true }
}

/** The shell's word on the permission. Nothing when it has none. */
async function askShell(
  ask: 'checkPermissions' | 'requestPermissions',
  limit: number,
): Promise<string | undefined> {
  const phone = shell()
  if (!phone) return
  try {
    const { location, coarseLocation } = await inTime(limit, phone[ask]())
    // Whoever allows Android an approximate position only has allowed enough.
    const known = coarseLocation === 'granted' ? coarseLocation : location || 'unknown'
    return ask === 'requestPermissions' ? refusal(known) : known
  } catch (failure) {
    // The phone's own switch is off. It offers to turn it on when a position is asked for.
    if (Object(failure).code === SWITCHED_OFF) return 'unknown'
    if (!isMissing(failure)) console.warn(`[geo] ${ask} failed`, failure)
  }
}

async function checkPermissions(): Promise<string> {
  if (isNative()) {
    const known = permissionStatus.value === 'unknown' ? 'prompt' : permissionStatus.value
    permissionStatus.value = (await askShell('checkPermissions', CHECK)) ?? known
  } else {
    const asked = async () => (await navigator.permissions.query({ name: 'geolocation' })).state
    permissionStatus.value = await asked().catch(() => 'unknown')
  }
  return permissionStatus.value
}

async function requestPermissions(): Promise<string> {
  const answer = await askShell('requestPermissions', REQUEST)
  if (answer) permissionStatus.value = answer
  else if (navigator.geolocation) {
    // A web view asks the person only when somebody wants a position.
    try {
      record(await inTime(12_000, askWebView({ enableHighAccuracy: false, timeout: 8000 })))
    } catch (failure) {
      permissionStatus.value = Object(failure).code === 1 ? 'denied' : 'unknown'
    }
  }
  return permissionStatus.value
}

/** Asks the person where the phone doesn't know yet. */
async function isRefused(...enough: string[]): Promise<boolean> {
  const known = await checkPermissions()
  return known === 'denied' || (!enough.includes(known) && (await requestPermissions()) === 'denied')
}

/** Nothing where neither the shell nor the web view can find a position. */
async function locate(options: PositionOptions, limit: number): Promise<Fix | undefined> {
  const phone = shell()
  if (phone)
    try {
      return await inTime(limit, phone.getCurrentPosition(options))
    } catch (failure) {
      if (!isMissing(failure)) throw failure
    }
  return navigator.geolocation && inTime(limit, askWebView(options))
}

function explain(failure: unknown) {
  const { code } = Object(failure)
  const message = String(Object(failure).message)
  if (code === 1 || (message.includes('denied') && code !== LEFT_OFF)) {
    error.value = 'Location permission denied'
    permissionStatus.value = 'denied'
  } else if (code === 3 || /timeout|Timed out/.test(message))
    error.value = 'Location request timed out. Try again.'
  else error.value = 'Could not get location'
}

/** Never rejects: without a fix, it gives the last known position or nothing, and `error` says why. */
async function getCurrentPosition(options: LocationOptions = {}): Promise<GeoPosition | undefined> {
  const { enableHighAccuracy = true, maximumAge = FRESH, skipPermissionCheck } = options
  const timeout = options.timeout || FIX
  error.value = undefined
  isLoading.value = true
  try {
    if (shell() && !skipPermissionCheck && (await isRefused('granted'))) {
      error.value = REFUSED
      return
    }
    const fix = await locate({ enableHighAccuracy, timeout, maximumAge }, timeout + GRACE)
    if (!fix) {
      error.value = UNAVAILABLE
      return getLastKnownPosition()
    }
    const position = record(fix)
    if (!position) throw new Error('The fix has no coordinates')
    return position
  } catch (failure) {
    console.warn('[geo] getCurrentPosition failed', failure)
    explain(failure)
    const remembered = permissionStatus.value === 'denied' ? undefined : getLastKnownPosition()
    if (remembered) console.log('[geo] returning last-known fallback position (stale=true)')
    return remembered
  } finally {
    isLoading.value = false
  }
}

/** Tells every new position until the handle's `clear`. Nothing, with the reason in `error`, when it can't. */
async function watchPosition(
  callback: (position: GeoPosition) => void,
  {
    enableHighAccuracy = false,
    maximumAge = FRESH,
    timeout,
    skipPermissionCheck,
    passing,
  }: LocationOptions = {},
): Promise<{ clear: () => void } | undefined> {
  if (typeof callback !== 'function') return
  const options = { enableHighAccuracy, maximumAge, ...(timeout !== undefined && { timeout }) }
  const take = (fix: Fix | null) => {
    const position = record(fix, passing)
    if (position) callback(position)
  }
  const warn = (failure: unknown) => console.warn('[geo] watchPosition failed', failure)

  if (shell() && !skipPermissionCheck && (await isRefused('granted', 'limited'))) {
    error.value = REFUSED
    return
  }
  const phone = shell()
  if (phone)
    try {
      const id = await phone.watchPosition(options, (fix, failure) => (failure ? warn(failure) : take(fix)))
      if (id) return { clear: () => void phone.clearWatch({ id }).catch(() => {}) }
    } catch (failure) {
      if (!isMissing(failure)) warn(failure)
    }
  else if (!isNative() && navigator.geolocation) {
    const fail = (failure: GeolocationPositionError) => {
      warn(failure)
      if (failure.code === 1) permissionStatus.value = 'denied'
    }
    const id = navigator.geolocation.watchPosition(take, fail, options)
    return { clear: () => navigator.geolocation.clearWatch(id) }
  }
  error.value = UNAVAILABLE
}

/** Where the device is: the phone's own location service, or the web view's where the shell has none. */
export const useGeolocation = () => ({
  getCurrentPosition,
  watchPosition,
  checkPermissions,
  requestPermissions,
  getLastKnownPosition,
  lastPosition: readonly(lastPosition),
  permissionStatus: readonly(permissionStatus),
  isLoading: readonly(isLoading),
  error: readonly(error),
})
