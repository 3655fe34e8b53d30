import { onUnmounted } from 'vue'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { loadBlockedCount } from '#web/blocked/blocked-users.ts'
import { storedToken } from '#web/session/tokens.ts'
import { load, page } from './settings.ts'
import { applySound, endTest } from './sound.ts'

async function start() {
  const { ProfileCache, HeaderComponent } = window
  if (!(await ProfileCache?.ensureAuthenticated())) {
    // Otherwise the sign-in is on its way.
    if (!ProfileCache?._redirecting) page.state = 'failed'
    return
  }
  void loadBlockedCount()
  await HeaderComponent?.ensureLoaded()
  if (await load()) applySound()
}

export function useStartUp() {
  start().catch(error => console.error('[settings] The page did not start:', error))
  // What waits for Save isn't lost by a slip. Whoever has signed out goes without a question.
  useWindowEvent('beforeunload', event => {
    if (page.isDirty && storedToken()) event.preventDefault()
  })
  onUnmounted(endTest)
}
