import type { UserSettings } from '#core/records/settings.ts'
import { useApi } from '../session/useApi.ts'

export type Api = ReturnType<typeof useApi>
const ADDRESS = '/api/profile/settings/me'

/** Older records name the policy by the explorer's former name. */
type Stored = Partial<UserSettings> & { discovery_call_policy?: UserSettings['explorer_call_policy'] }

/** The signed-in person's settings as the backend has them now. For what is absent, `defaultSettings` hold. */
export async function readSettings(api = useApi()): Promise<Partial<UserSettings>> {
  const reply = await api.get<Stored & { settings?: Stored }>(ADDRESS)
  const { discovery_call_policy, ...settings } = reply.settings ?? reply
  if (discovery_call_policy) settings.explorer_call_policy ??= discovery_call_policy
  return settings
}

/** Changes the given settings and leaves the others as they are. */
export const saveSettings = (changes: Partial<Omit<UserSettings, 'id'>>, api = useApi()) =>
  api.put(ADDRESS, changes)

/** For a setting that has changed on this device and stays so, whether the backend hears of it or not. */
export async function sendSetting(api: Api | undefined, changes: Partial<UserSettings>, failure: string) {
  try {
    if (api) await saveSettings(changes, api)
  } catch (error) {
    console.warn(failure, error)
  }
}

/**
 * Whether the backend could read the person's record. Otherwise defaults stand in for it: a whole form must not be
 * saved over them.
 */
export const isLoaded = ({ id }: Partial<UserSettings>): boolean => !!id
