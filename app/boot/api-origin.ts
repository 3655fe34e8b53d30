import { isNative } from '../native/phone.ts'
import { checkApiOrigin } from './check-api-origin.ts'

const REBUILD = 'Set API_ORIGIN to the real production API origin and build the app again before shipping.'

/** Tells the shared modules where the API is. Only a phone needs it: a page in a browser has an origin of its own. */
export function discoverApiBase(origin = __API_ORIGIN__): void {
  if (!isNative()) return
  const fault = checkApiOrigin(origin)
  if (!fault) {
    // Paths are put right behind it: a slash at its end would double theirs.
    window.NATIVE_API_URL = new URL(origin).origin
    return
  }
  window.__LU_FORCE_EMPTY_API_URL__ = true
  window.__LU_API_CONFIG_ERROR__ = `${fault}. ${REBUILD}`
  console.error(`[API Discovery] ${window.__LU_API_CONFIG_ERROR__}`)
}
