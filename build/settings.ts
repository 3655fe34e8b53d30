import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { publicKeyOf, signingKey } from './update-key.ts'

const {
  API_ORIGIN = '',
  SITE_ORIGIN = 'https://lumora.example',
  PRIVACY_EMAIL = 'privacy@lumora.example',
  COMPANY_NAME = 'Lumora, Inc.',
  COMPANY_SEAT = 'New York, NY, USA',
  CAPTCHA_SCRIPT = '',
  IDENTITY_KIT_SCRIPT = '',
  IDENTITY_KIT_INTEGRITY = '',
  STUN_SERVERS = '',
  APP_ID = 'app.lumora',
  UPDATE_KEYS = '',
  BUNDLE_ID = 'builtin',
  TURN_URL = '',
  TURN_USERNAME = '',
  TURN_CREDENTIAL = '',
  GIPHY_API_KEY = '',
  MAPBOX_ACCESS_TOKEN = '',
  GIF_SERVICE = '',
  MAP_TILES = '',
  MAP_TILES_DARK = MAP_TILES,
  MAPS_ORIGIN = 'https://www.google.com',
  APPLE_MAPS_ORIGIN = 'https://maps.apple.com',
  GEOCODER_BASE_URL = '',
  GEOCODER_CONTACT = PRIVACY_EMAIL,
  PICKER_DEFAULT_CENTER = '40.7128,-74.006',
  GIF_PICTURES = 'i.giphy.com media.giphy.com media0.giphy.com media1.giphy.com media2.giphy.com media3.giphy.com media4.giphy.com',
} = process.env

const list = (text: string) => text.split(/[\s,]+/).filter(Boolean)

/** Where to write to the company, by what it is about: each can be set, `SAFETY_EMAIL` for instance. */
const mail = Object.fromEntries(
  ['legal', 'arbitration', 'dmca', 'safety', 'security', 'billing', 'appeals'].map(role => [
    role,
    process.env[`${role.toUpperCase()}_EMAIL`] ?? `${role}@lumora.example`,
  ]),
)

/** Browsers run the identity service's script only as long as it is the one that this value was made of. */
const identityKit = () => {
  if (IDENTITY_KIT_SCRIPT) return { src: IDENTITY_KIT_SCRIPT, integrity: IDENTITY_KIT_INTEGRITY }
  const standIn = readFileSync(new URL('../backend/stand-ins/identity-kit.js', import.meta.url))
  const integrity = `sha384-${createHash('sha384').update(standIn).digest('base64')}`
  return { src: '/local/identity-kit.js', integrity }
}

/** The host that phones fetch newer web content from. */
export const UPDATE_HOST = process.env.UPDATE_HOST || 'localhost'

/** What a build is told about its surroundings, by environment variables. The sources know it by these names. */
export const settings = {
  /** The origin that a phone build talks to; see checkApiOrigin for what is refused. */
  __API_ORIGIN__: JSON.stringify(API_ORIGIN),
  /** The app's id in the stores. */
  __APP_ID__: JSON.stringify(APP_ID),
  /** The service's public web site. */
  __SITE_ORIGIN__: JSON.stringify(SITE_ORIGIN),
  /** Where people write about their data. */
  __PRIVACY_EMAIL__: JSON.stringify(PRIVACY_EMAIL),
  /** Who runs the service, as the legal texts name them. */
  __COMPANY__: JSON.stringify({ name: COMPANY_NAME, seat: COMPANY_SEAT, mail }),
  /** The captcha service's page script. Without one, the local backend's stand-in is asked. */
  __CAPTCHA_SCRIPT__: JSON.stringify(CAPTCHA_SCRIPT || '/local/captcha.js'),
  /** The identity service's page script. Without one, the local backend's stand-in is asked. */
  __IDENTITY_KIT__: JSON.stringify(identityKit()),
  /** Tell the two sides of a call under which addresses they can be reached. On one machine, nobody needs them. */
  __STUN_SERVERS__: JSON.stringify(list(STUN_SERVERS)),
  /** The relay of calls, and the keys of outside services. A page's own window may name others. */
  __SERVICE_KEYS__: JSON.stringify({
    TURN_URL,
    TURN_USERNAME,
    TURN_CREDENTIAL,
    GIPHY_API_KEY,
    MAPBOX_ACCESS_TOKEN,
  }),
  /** Who may publish web content for phones. On a developer's machine, that machine. */
  __UPDATE_KEYS__: JSON.stringify(UPDATE_KEYS ? list(UPDATE_KEYS) : [publicKeyOf(signingKey())]),
  __UPDATE_HOST__: JSON.stringify(UPDATE_HOST),
  __BUNDLE_ID__: JSON.stringify(BUNDLE_ID),
  /** The GIF service's address. Without one, the local backend's stand-in is asked. */
  __GIF_SERVICE__: JSON.stringify(GIF_SERVICE.replace(/\/$/, '')),
  /** The only hosts from which the GIF of a message is loaded. */
  __GIF_PICTURES__: JSON.stringify(list(GIF_PICTURES)),
  /** Where the pictures of maps lie. Without an address, the local backend draws them. */
  __MAP_TILES__: JSON.stringify(MAP_TILES || '/local/tiles/{z}/{x}/{y}.svg'),
  /** The same for the app's dark theme. */
  __MAP_TILES_DARK__: JSON.stringify(MAP_TILES_DARK || '/local/tiles/night/{z}/{x}/{y}.svg'),
  /** Who made them, and where they say so. */
  __MAP_CREDITS__: JSON.stringify({
    osm: 'https://www.openstreetmap.org/copyright',
    carto: 'https://carto.com/attributions',
  }),
  /** The public maps service that shows the way to a party. */
  __MAPS_ORIGIN__: JSON.stringify(MAPS_ORIGIN),
  /** The same for the site on iPhones and iPads. */
  __APPLE_MAPS_ORIGIN__: JSON.stringify(APPLE_MAPS_ORIGIN),
  /** Who finds addresses and names places on the map, and whom they can write to about it. */
  __GEOCODER__: JSON.stringify({
    address: GEOCODER_BASE_URL.replace(/\/$/, '') || '/local/geocoder',
    contact: GEOCODER_CONTACT,
  }),
  /** Where a host looks for a place when nobody knows where they are. */
  __PICKER_DEFAULT_CENTER__: JSON.stringify(list(PICKER_DEFAULT_CENTER).map(Number)),
}
