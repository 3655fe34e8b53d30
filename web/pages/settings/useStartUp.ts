/*
 * Starts the settings page: checks the sign-in, waits for the header, loads the settings and only
 * then applies the sound. It also guards unsaved edits and ends a ringtone test on leaving.
 */
import { computed, onUnmounted } from 'vue'
import { useCurrent } from '#ui/useCurrent.ts'
import { useUnsaved } from '#web/frame/useUnsaved.ts'
import { load, ownSettings, page } from './settings.ts'
import { applySound, endTest } from './sound.ts'

async function begin() {
  const { ProfileCache, HeaderComponent } = window
  if (!(await ProfileCache?.ensureAuthenticated())) {
    // Otherwise the sign-in is on its way.
    if (!ProfileCache?._redirecting) page.state = 'failed'
    return
  }
  await HeaderComponent?.ensureLoaded()
  if (await load()) applySound()
}

function start() {
  page.state = 'loading'
  begin().catch(error => {
    console.error('[settings] The page did not start:', error)
    // A state that load() has already settled stands; only a start that broke off needs this.
    if (page.state === 'loading') page.state = 'failed'
  })
}

/** Returns what tries again after a failure. */
export function useStartUp() {
  start()
  useCurrent(
    [ownSettings],
    computed(() => page.state === 'loaded'),
  )
  useUnsaved(() => page.isDirty)
  onUnmounted(endTest)
  return start
}
