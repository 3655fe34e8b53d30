import type { PreferencesPlugin } from '@capacitor/preferences'
import { isNative, plugin } from './phone.ts'

const store = () => plugin<PreferencesPlugin>('Preferences')

/** The shell's plain store. A browser has none: nothing is kept there. */
export const preferences = {
  async get(key: string): Promise<string | null> {
    return isNative() ? (await store().get({ key })).value : null
  },
  async set(key: string, value: string): Promise<void> {
    if (isNative()) await store().set({ key, value })
  },
  async remove(key: string): Promise<void> {
    if (isNative()) await store().remove({ key })
  },
}
