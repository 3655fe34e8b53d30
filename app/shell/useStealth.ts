import { readonly, ref, watch } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { ownSettings } from '../settings/own-settings.ts'

/** What the device knows holds until the settings are there. */
const stealth = ref(localStorage.getItem(sessionKeys.stealthMode) === 'true')
atSessionEnd(() => {
  stealth.value = false
})
watch(
  () => ownSettings.value.value?.is_stealth_mode,
  active => {
    if (active === undefined) return
    localStorage.setItem(sessionKeys.stealthMode, String(active))
    stealth.value = active
  },
)

/** Switched by another script or in another window. */
function note(active: boolean) {
  stealth.value = active
  ownSettings.change(now => ({ ...now, is_stealth_mode: active }))
}
window.addEventListener('stealth-mode-changed', ({ detail }) => note(detail?.active === true))
window.addEventListener('storage', ({ key, newValue }) => {
  if (key === sessionKeys.stealthMode) note(newValue === 'true')
})

/** Whether the person is hidden from others. */
export const useStealth = () => ({ stealth: readonly(stealth) })
