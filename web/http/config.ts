/*
 * Works out, once and at import, where the backend is, what the device offers and which service
 * keys apply, and puts the result on `window.AppConfig`. The phone's bridge is read first, because
 * the check for a misplaced page, the backend address and the plugin search depend on it. Later
 * changes to the globals read here don't reach the finished record, so they must be set before
 * this module loads.
 */
import type { AppConfigRecord, NativeBridge } from '#core/globals/session.ts'
import { deviceFingerprint } from '#web/session/fingerprint.ts'
import { isMobile } from '#web/session/is-mobile.ts'
import { backendOrigin, canonicalOrigin, misplacedPage } from '#web/session/origins.ts'

const PLUGINS = ['Geolocation', 'Camera', 'Device', 'Browser', 'StatusBar', 'SplashScreen'] as const
type Plugins = AppConfigRecord['nativePlugins']

const bridge: NativeBridge | null = window.Capacitor ?? null
const isNative = !!bridge?.isNativePlatform?.()

const rightPlace = misplacedPage(location, isNative)
// `replace` keeps the wrong address out of the history. It doesn't stop the script: the lines
// below still run until the page is gone.
if (rightPlace) location.replace(rightPlace)

window.getCanonicalOrigin = () => canonicalOrigin(location)

/** What this build was told of outside services; empty where it wasn't. */
declare const __SERVICE_KEYS__: Record<string, string>

/** A value that the deployment has put on the window, else the one built in. */
function setting(name: string, otherwise = ''): string {
  const value = (window as unknown as Record<string, unknown>)[name]
  // A number such as 5 or an empty string on the window is passed over. An empty built-in key
  // likewise gives way to `otherwise`.
  return typeof value === 'string' && value ? value : __SERVICE_KEYS__[name] || otherwise
}

window.AppConfig = {
  API_BASE_URL:
    window.NATIVE_API_URL || (window.__LU_FORCE_EMPTY_API_URL__ ? '' : backendOrigin(location, isNative)),
  API_CONFIG_ERROR: window.__LU_API_CONFIG_ERROR__ ?? '',
  isDevelopment: ['localhost', '127.0.0.1', ''].includes(location.hostname),
  isMobile: isMobile(),
  nativeBridge: bridge,
  nativePlugins: findPlugins(),
  getDeviceFingerprint: deviceFingerprint,
  TURNSTILE_SITE_KEY: setting(
    'TURNSTILE_SITE_KEY',
    import.meta.env.VITE_TURNSTILE_SITE_KEY || '0x0000000000000000000000',
  ),
  LIVENESS_PROVIDER: setting('LIVENESS_PROVIDER', 'custom'),
  SUMSUB_APP_TOKEN: setting('SUMSUB_APP_TOKEN'),
  GIPHY_API_KEY: setting('GIPHY_API_KEY'),
  GIPHY_API_KEY_IOS: setting('GIPHY_API_KEY_IOS'),
  GIPHY_API_KEY_ANDROID: setting('GIPHY_API_KEY_ANDROID'),
  MAPBOX_ACCESS_TOKEN: setting('MAPBOX_ACCESS_TOKEN'),
  TURN_URL: setting('TURN_URL'),
  TURN_USERNAME: setting('TURN_USERNAME'),
  TURN_CREDENTIAL: setting('TURN_CREDENTIAL'),
}

/**
 * Called while the record above is being built, which works because function declarations are
 * hoisted. `PLUGINS` and `bridge` are constants and must stay above that record.
 */
function findPlugins(): Plugins {
  // Each name starts as null, so a missing plugin reads as null and not as undefined.
  const found = Object.fromEntries(PLUGINS.map(name => [name, null])) as Plugins
  if (!bridge) {
    console.debug('[Config] Browser mode: the web takes the place of the phone')
    return found
  }
  console.debug('[Config] Inside the phone’s shell')
  try {
    const globals = window as unknown as Record<string, unknown>
    const source = bridge.Plugins ?? (globals.Geolocation || globals.Camera ? globals : {})
    // Reading a plugin may throw. Those found before that are kept, the rest stay null, and the
    // page still gets its configuration.
    for (const name of PLUGINS) found[name] = source[name] ?? null
    const names = PLUGINS.filter(name => found[name])
    if (names.length) console.debug('[Config] Plugins:', names.join(', '))
  } catch (error) {
    console.warn('[Config] The phone’s plugins cannot be read:', error)
  }
  return found
}
