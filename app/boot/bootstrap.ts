import { createApp } from 'vue'
import { within } from '#core/time/within.ts'
import App from '../App.vue'
import { tellSharedModules } from '../native/network.ts'
// A session may end before the rest of the pushes has come.
import '../push/device-tokens.ts'
import { startSocketBridge } from '../realtime/bridge.ts'
import { hasSession } from '../session/check-auth.ts'
import { restoreNativeTokensFromPreferences } from '../session/native-tokens.ts'
import { followSession } from '../session/session-events.ts'
import { startBundle } from '../updates/installed.ts'
import { discoverApiBase } from './api-origin.ts'
import { navigation } from './navigation.ts'
import { router } from './router.ts'
import { profileModule } from './shared-modules.ts'
import { loadScript, loadSharedScripts } from './shared-scripts.ts'
import { fadeSplash, firstOf } from './splash.ts'

/** Milliseconds that a member's start waits for the session's renewal. On a bad network, it goes on behind the screens. */
const RENEWAL = 2000

/** From an empty web view to the first screen. */
export async function bootstrapApp(): Promise<void> {
  // They would be asked for by the first screen, and then keep its pictures waiting.
  for (const font of ['Plus Jakarta Sans Variable', 'Lumora Icons'])
    void document.fonts?.load(`1em "${font}"`).catch(() => {})
  void startBundle()
  discoverApiBase()
  followSession()
  await restoreNativeTokensFromPreferences()
  startSocketBridge()
  await loadSharedScripts()
  tellSharedModules()
  const settled = window.AuthUtils?.initializeAuth?.()
  await (hasSession() ? within(RENEWAL, settled) : settled)
  // The backend's cookie may have brought a session back.
  if (hasSession() && !window.ProfileCache) await loadScript(profileModule)
  window.NavigationUtils = navigation

  mountApp()
  await firstOf('lu:splash-overlay-painted', 1200)
  document.documentElement.classList.add('theme-ready')
  await firstOf('lu:pre-launch-exit', 9000)
  fadeSplash()
}

function mountApp() {
  const app = createApp(App).use(router)
  app.config.errorHandler = (error, _component, info) => console.error(`[App] failure in ${info}:`, error)
  window.addEventListener('unhandledrejection', event => {
    console.warn('[Unhandled rejection]', event.reason)
    event.preventDefault()
  })
  app.mount('#app')
}
