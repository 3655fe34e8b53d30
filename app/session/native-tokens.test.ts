/*
 * Checks how the two tokens move between local storage, the phone's plain store and its secure
 * one. Both stores are maps behind mocked modules that pretend to run on a phone, so the tests can
 * fill them and read them directly. Local storage is emptied before each test, but the maps keep
 * their contents until a test fills them anew.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { clearNativeTokens, copyTokensToPhone, restoreNativeTokensFromPreferences } from './native-tokens.ts'
import { migrateTokensToSecureStorage } from './useSecureStorage.ts'

/**
 * Hoisted, since the mock factories below need these before the module's own constants exist.
 */
const { plain, secure, store } = vi.hoisted(() => {
  const plain = new Map<string, string>()
  const secure = new Map<string, string>()
  const store = {
    getItem: async (key: string) => secure.get(key) ?? null,
    setItem: async (key: string, value: string) => void secure.set(key, value),
    removeItem: async (key: string) => void secure.delete(key),
    clear: async () => secure.clear(),
  }
  return { plain, secure, store }
})
vi.mock('../native/phone.ts', () => ({ isNative: () => true }))
vi.mock('../native/secure-store.ts', () => ({ openSecureStore: async () => store }))
vi.mock('../native/preferences.ts', () => ({
  preferences: {
    get: async (key: string) => plain.get(key) ?? null,
    remove: async (key: string) => void plain.delete(key),
  },
}))

/**
 * Replaces the whole content of the map, so nothing from an earlier test mixes in.
 */
const put = (map: Map<string, string>, values: Record<string, string>) => {
  map.clear()
  for (const [key, value] of Object.entries(values)) map.set(key, value)
}
beforeEach(() => localStorage.clear())

it('fills in only what local storage lacks, from the plain store first', async () => {
  put(plain, { jwt: 'plain' })
  put(secure, { jwt: 'secure', refresh_token: 'secure' })
  await restoreNativeTokensFromPreferences()
  // The plain store is asked first and supplies jwt; the secure one is then asked just for the
  // missing refresh_token, so its own jwt is ignored.
  expect({ ...localStorage }).toEqual({ jwt: 'plain', refresh_token: 'secure' })
  put(plain, { jwt: 'other' })
  await restoreNativeTokensFromPreferences()
  // Nothing is missing the second time, so "other" isn't taken over.
  expect(localStorage.getItem('jwt')).toBe('plain')
})

it('brings nothing back to somebody who signed out, and erases what was left', async () => {
  put(plain, { jwt: 'plain' })
  put(secure, { refresh_token: 'secure', lu_app_lock_mirror: '1' })
  localStorage.setItem('lu_signed_out', '1')
  await restoreNativeTokensFromPreferences()
  expect({ ...localStorage }).toEqual({ lu_signed_out: '1' })
  // Clearing removes the two tokens by key. Emptying the secure store as a whole would lose the
  // app lock's entry too.
  expect([...plain.keys(), ...secure.keys()]).toEqual(['lu_app_lock_mirror'])
})

it('ends with the copies of the newest session, however fast a sign-in follows a sign-out', async () => {
  put(secure, { jwt: 'old', refresh_token: 'old' })
  // Not awaited on purpose: the copying below has to queue behind an erasure that is still under
  // way.
  const cleared = clearNativeTokens()
  localStorage.setItem('jwt', 'new')
  await Promise.all([cleared, copyTokensToPhone()])
  // The copying runs last and reads local storage in its turn: jwt is written, and refresh_token,
  // absent there, is removed.
  expect(Object.fromEntries(secure)).toEqual({ jwt: 'new' })
})

it('moves the tokens of an older version once, and never over newer ones', async () => {
  put(plain, { jwt: 'old', refresh_token: 'old' })
  put(secure, { jwt: 'newer' })
  await migrateTokensToSecureStorage(store)
  expect(plain.size).toBe(0)
  // The newer jwt stays, the missing refresh_token is moved, and the mark records that the move
  // was made.
  expect(Object.fromEntries(secure)).toEqual({
    jwt: 'newer',
    refresh_token: 'old',
    _migrated_from_prefs: '1',
  })
  put(plain, { jwt: 'later' })
  await migrateTokensToSecureStorage(store)
  // The mark stops a second move, so "later" remains in the plain store.
  expect(plain.size).toBe(1)
})
