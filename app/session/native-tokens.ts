import { sessionKeys } from '#core/storage/session.ts'
import { isNative } from '../native/phone.ts'
import { preferences } from '../native/preferences.ts'
import { openSecureStore } from '../native/secure-store.ts'
import { useSecureStorage } from './useSecureStorage.ts'

// The phone may clear a web view's storage at any time. The shell's own stores hold copies of the two tokens,
// from which the next start takes what is missing.

const keys = [sessionKeys.accessToken, sessionKeys.refreshToken]
const missing = () => keys.filter(key => !localStorage.getItem(key))

/** Fills in what local storage lacks. */
export async function restoreNativeTokensFromPreferences(): Promise<void> {
  if (!isNative()) return
  // The app may have been ended in the middle of a sign-out: nothing comes back then.
  if (localStorage.getItem(sessionKeys.signedOut)) return clearNativeTokens()
  await restoreFrom(preferences)
  if (missing().length)
    await restoreFrom({ get: async key => (await openSecureStore())?.getItem(key) ?? null })
}

async function restoreFrom(store: { get(key: string): Promise<string | null> }) {
  try {
    for (const key of missing()) {
      const value = await store.get(key)
      if (value && !localStorage.getItem(key)) localStorage.setItem(key, value)
    }
  } catch {
    // A token that can't be read counts as absent.
  }
}

/** Changes to the copies run one after the other, so that the last one made is the one that stays. */
let last: Promise<unknown> = Promise.resolve()
function inTurn(change: () => Promise<unknown>): Promise<void> {
  const done = last.then(change).then(
    () => {},
    () => {},
  )
  last = done
  return done
}

/** Brings the phone's copies to what local storage holds now. */
export async function copyTokensToPhone(): Promise<void> {
  if (!isNative()) return
  await inTurn(async () => {
    for (const key of keys) {
      const value = localStorage.getItem(key)
      await (value ? useSecureStorage().setItem(key, value) : useSecureStorage().removeItem(key))
    }
  })
}

/** Erases the phone's copies in both stores, whatever happens in the other one. */
export async function clearNativeTokens(): Promise<void> {
  if (!isNative()) return
  const stores = [preferences.remove, useSecureStorage().removeItem]
  await inTurn(() => Promise.allSettled(stores.flatMap(remove => keys.map(key => remove(key)))))
}
