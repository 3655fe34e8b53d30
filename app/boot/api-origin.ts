import { isNative } from '../native/phone.ts'

const blockedHosts = ['localhost', '127.0.0.1', '0.0.0.0', 'your_production_api_url', 'api.lumora.example']
const exampleDomains = ['example.com', 'example.org', 'example.net']

/** Says what is wrong with an API origin that a phone build carries, or nothing when it can be used. */
export function checkApiOrigin(origin: string): string | undefined {
  let address: URL | undefined
  try {
    address = new URL(origin)
  } catch {}
  // An address without its scheme can be read, too, but names no host then.
  if (!address?.host) return `Mobile build has an invalid API URL: ${origin}`
  const { host, hostname: name } = address
  if (blockedHosts.includes(name)) return `Mobile build has an invalid API host baked in: ${host}`
  if (exampleDomains.some(domain => name === domain || name.endsWith(`.${domain}`)))
    return `Mobile build has an example/placeholder API host baked in: ${host}`
}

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
