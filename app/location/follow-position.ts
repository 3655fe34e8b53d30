import { useGeolocation } from '../native/geolocation.ts'
import { isNative } from '../native/phone.ts'
import type { GeoPosition } from './position.ts'

type Tell = (position: GeoPosition) => void

/**
 * Tells where the device is until `signal` ends that. A phone asks the person first. Returns whether anybody can be
 * followed.
 */
export async function followPosition(tell: Tell, signal: AbortSignal): Promise<boolean> {
  const isRefused = isNative() && (await useGeolocation().requestPermissions()) === 'denied'
  return !isRefused && !signal.aborted && follow(tell, signal, isNative())
}

/** A phone finds the first position with all its means, then follows at its ease. */
async function follow(tell: Tell, signal: AbortSignal, precisely: boolean): Promise<boolean> {
  const step = new AbortController()
  const handle = await useGeolocation().watchPosition(
    position => {
      if (signal.aborted || step.signal.aborted) return
      tell(position)
      if (!precisely) return
      step.abort()
      void follow(tell, signal, false)
    },
    { enableHighAccuracy: precisely, skipPermissionCheck: isNative(), passing: isNative() },
  )
  if (!handle) return false
  // The first position may come before the handle does.
  if (signal.aborted || step.signal.aborted) handle.clear()
  else for (const end of [signal, step.signal]) end.addEventListener('abort', handle.clear, { once: true })
  return true
}
