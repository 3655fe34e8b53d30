import { LATER, service } from '#core/page/service.ts'
import type { UserSettings } from '#core/records/settings.ts'
import * as api from '#core/settings/api.ts'
import { type Settings, settingsIn } from '#core/settings/from-reply.ts'

export { isLoaded } from '#core/settings/from-reply.ts'

export type Api = typeof service

/** The signed-in person's settings as the backend has them now. For what is absent, `defaultSettings` hold. */
export const readSettings = async (way: Api = service): Promise<Partial<UserSettings>> =>
  settingsIn(await api.fetchSettings(way))

/** Changes the given settings and leaves the others as they are. */
export const saveSettings = (changes: Partial<Settings>, way: Api = service) =>
  api.saveSettings(changes, LATER, way)

export const pauseProfile = () => api.saveSettings({ explorer_paused: true })

/** For a setting that has changed on this device and stays so, whether the backend hears of it or not. */
export async function sendSetting(way: Api | undefined, changes: Partial<UserSettings>, failure: string) {
  try {
    if (way) await saveSettings(changes, way)
  } catch (error) {
    console.warn(failure, error)
  }
}
