/*
 * Holds one theme for the whole page: the state lives in the module, so every caller of `useTheme`
 * shares it. A chosen mode is stored and drawn as the class `dark` on the root element.
 */
import { computed, readonly, ref } from 'vue'
import { deviceKeys } from '#core/storage/device.ts'

const modes = ['light', 'dark', 'system'] as const
export type ThemeMode = (typeof modes)[number]

/**
 * Null or an unknown word from storage becomes `light`.
 */
const asMode = (value: unknown): ThemeMode => modes.find(mode => mode === value) ?? 'light'

const mode = ref(asMode(localStorage.getItem(deviceKeys.theme)))
const system = window.matchMedia?.('(prefers-color-scheme: dark)')
const systemIsDark = ref(!!system?.matches)
const isDark = computed(() => (mode.value === 'system' ? systemIsDark.value : mode.value === 'dark'))

const apply = () => document.documentElement.classList.toggle('dark', isDark.value)

function setMode(wanted: ThemeMode) {
  mode.value = asMode(wanted)
  localStorage.setItem(deviceKeys.theme, mode.value)
  apply()
}

system?.addEventListener('change', change => {
  // Noted in every mode, so that a later switch to `system` starts from the current value.
  systemIsDark.value = change.matches
  if (mode.value === 'system') apply()
})

/** Light, dark or as the phone. The page itself puts the right one in place before its first picture. */
export const useTheme = () => ({ mode: readonly(mode), isDark, setMode })
