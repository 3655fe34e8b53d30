import { LOCAL_API } from '../http/api-base.ts'

/** The part of a page's location that the origins depend on. */
export type Place = Pick<Location, 'protocol' | 'hostname' | 'port' | 'origin' | 'pathname' | 'search'>

/** Stored data, the session included, belongs to an origin: on a developer's machine all pages keep to these ports. */
const ports: Record<string, string> = { 'https:': '8443', 'http:': '8080' }
/** The phone app's development server. */
const APP_PORT = '5173'

const isThisMachine = ({ hostname }: Place) => hostname === 'localhost' || hostname === '127.0.0.1'

/** The origin that absolute page addresses use. */
export function canonicalOrigin(place: Place): string {
  const port = isThisMachine(place) && ports[place.protocol]
  return port ? `${place.protocol}//${place.hostname}:${port}` : place.origin
}

/** Where a page on a wrong port of this machine belongs, if it does. */
export function misplacedPage(place: Place, isNative: boolean): string | undefined {
  const right = ports[place.protocol]
  if (!isThisMachine(place) || isNative || place.port === APP_PORT || !right || place.port === right) return
  return canonicalOrigin(place) + place.pathname + place.search
}

/** The backend's address for a page there, where the app hasn't set another. */
export function backendOrigin(place: Place, isNative: boolean): string {
  if (isNative) return LOCAL_API
  if (isThisMachine(place) && Object.values(ports).includes(place.port)) return place.origin
  return isThisMachine(place) || !place.hostname ? LOCAL_API : place.origin
}

/** Where the sign-in page belongs, if this isn't the place. */
export function signInAddress(place: Place, canonical = usualOrigin(place)): string | undefined {
  const { origin, pathname, search } = place
  if (origin !== canonical && /localhost|127\.0\.0\.1/.test(origin)) return canonical + pathname + search
  if (/^\/auth\/login\/index(\.html)?$/.test(pathname)) return `${canonical}/auth/login/${search}`
}

/** For a page without the configuration. */
const usualOrigin = (place: Place) => canonicalOrigin(place).replace('//127.0.0.1:', '//localhost:')
