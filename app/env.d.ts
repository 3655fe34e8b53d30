/** The origin that a phone build talks to. */
declare const __API_ORIGIN__: string
/** Addresses of the shared web modules that this build has. */
declare const __SHARED_SCRIPTS__: string[]
/** Games that have no page yet, by id. */
declare const __UNBUILT_GAMES__: string[]
/** The app's id in the stores. */
declare const __APP_ID__: string
/** The service's public web site. */
declare const __SITE_ORIGIN__: string
/** Where people write about their data. */
declare const __PRIVACY_EMAIL__: string
/** Who runs the service, as the legal texts name them, and where to write to them about what. */
declare const __COMPANY__: {
  name: string
  seat: string
  mail: Record<'legal' | 'arbitration' | 'dmca' | 'safety' | 'security' | 'billing' | 'appeals', string>
}
/** Address of the captcha service's page script; a path stands on the API's origin. */
declare const __CAPTCHA_SCRIPT__: string
/** Address of the identity service's page script, likewise, and the value that it has to match. */
declare const __IDENTITY_KIT__: { src: string; integrity: string }
/** Public keys (Ed25519, base64) of those who may publish new web content for the phone app. */
declare const __UPDATE_KEYS__: string[]
/** The one host that such content is fetched from. */
declare const __UPDATE_HOST__: string
/** What this build's own web content is called as long as nothing newer is installed. */
declare const __BUNDLE_ID__: string
/** Where the GIF service answers; empty for the local backend's stand-in. */
declare const __GIF_SERVICE__: string
/** The hosts that its pictures come from. */
declare const __GIF_PICTURES__: string[]
/** Address of a map's pictures, with {z}, {x} and {y}; a path stands on the API's origin. */
declare const __MAP_TILES__: string
/** The same for the dark theme. */
declare const __MAP_TILES_DARK__: string
/** Where those who made them tell what they ask for. */
declare const __MAP_CREDITS__: Record<'osm' | 'carto', string>
/** The public maps service that shows the way to a party. */
declare const __MAPS_ORIGIN__: string
/** The same for the site on iPhones and iPads. */
declare const __APPLE_MAPS_ORIGIN__: string
/** The service that finds addresses and names places, and whom it can write to. A path stands on the API's origin. */
declare const __GEOCODER__: { address: string; contact: string }
/** Where a map for choosing a place opens when nobody knows better: latitude and longitude. */
declare const __PICKER_DEFAULT_CENTER__: [latitude: number, longitude: number]
