import { sessionKeys } from '#core/storage/session.ts'
import { isNative } from '../native/phone.ts'
import { preferences } from '../native/preferences.ts'
import { openSecureStore, type SecureStore } from '../native/secure-store.ts'

const MIGRATED = '_migrated_from_prefs'

/** Older versions kept the tokens in the plain preferences store. Moves them, once for each installation. */
export async function migrateTokensToSecureStorage(store: SecureStore): Promise<void> {
  try {
    if (await store.getItem(MIGRATED)) return
    for (const key of [sessionKeys.accessToken, sessionKeys.refreshToken]) {
      const value = await preferences.get(key)
      if (!value) continue
      if (!(await store.getItem(key))) await store.setItem(key, value)
      await preferences.remove(key)
    }
    await store.setItem(MIGRATED, '1')
  } catch {
    // Without its mark the migration runs again at the next start.
  }
}

const ready = openSecureStore().then(async store => {
  if (store && isNative()) await migrateTokensToSecureStorage(store)
  return store
})

const secureStorage: SecureStore = {
  getItem: async key => (await ready)?.getItem(key) ?? null,
  setItem: async (key, value) => (await ready)?.setItem(key, value),
  removeItem: async key => (await ready)?.removeItem(key),
  clear: async () => (await ready)?.clear(),
}

/** The phone's secure store for small private texts. A phone without one keeps nothing. */
export const useSecureStorage = (): SecureStore => secureStorage
