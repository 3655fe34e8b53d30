import { LATER } from '#core/page/service.ts'
import type { UserSettings } from '#core/records/settings.ts'
import { type Settings, settingsIn } from '#core/settings/from-reply.ts'
import { useApi } from '../session/useApi.ts'

export { isLoaded } from '#core/settings/from-reply.ts'

export type Api = ReturnType<typeof useApi>
const ADDRESS = '/api/profile/settings/me'

/** The signed-in person's settings as the backend has them now. For what is absent, `defaultSettings` hold. */
export const readSettings = async (api = useApi()): Promise<Partial<UserSettings>> =>
  settingsIn(await api.get(ADDRESS))

/** Changes the given settings and leaves the others as they are. */
export const saveSettings = (changes: Partial<Settings>, api = useApi()) => api.put(ADDRESS, changes, LATER)

export const pauseProfile = () => useApi().put(ADDRESS, { explorer_paused: true })

/** For a setting that has changed on this device and stays so, whether the backend hears of it or not. */
export async function sendSetting(api: Api | undefined, changes: Partial<UserSettings>, failure: string) {
  try {
    if (api) await saveSettings(changes, api)
  } catch (error) {
    console.warn(failure, error)
  }
}
