import { readonly, ref } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { onReconnect } from '../realtime/on-reconnect.ts'
import { checkAuth } from '../session/check-auth.ts'
import { isLoaded, readSettings } from '../settings/api.ts'

const stealth = ref(false)
/** Counts the changes, so that an answer asked for before one doesn't undo it. */
let changes = 0

function set(active: boolean) {
  changes++
  stealth.value = active
}

async function read() {
  set(localStorage.getItem(sessionKeys.stealthMode) === 'true')
  if (!checkAuth()) return
  const asking = changes
  try {
    const settings = await readSettings()
    const { is_stealth_mode } = settings
    if (asking !== changes || !isLoaded(settings) || is_stealth_mode === undefined) return
    localStorage.setItem(sessionKeys.stealthMode, String(!!is_stealth_mode))
    set(!!is_stealth_mode)
  } catch {
    // What the device knows holds.
  }
}

window.addEventListener('stealth-mode-changed', ({ detail }) => set(detail?.active === true))
window.addEventListener('storage', ({ key, newValue }) => {
  if (key === sessionKeys.stealthMode) set(newValue === 'true')
})
window.addEventListener('lu:login-success', read)
atSessionEnd(() => set(false))
// Another device may have switched it.
onReconnect(read)

/** Whether the person is hidden from others. */
export const useStealth = () => ({ stealth: readonly(stealth), read })
