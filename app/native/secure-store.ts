import { hasPlugin, isNative } from './phone.ts'

export interface SecureStore {
  getItem(key: string): Promise<string | null>
  setItem(key: string, value: string): Promise<void>
  removeItem(key: string): Promise<void>
  clear(): Promise<void>
}

const inBrowser: SecureStore = {
  getItem: async key => localStorage.getItem(key),
  setItem: async (key, value) => localStorage.setItem(key, value),
  removeItem: async key => localStorage.removeItem(key),
  clear: async () => localStorage.clear(),
}

let opening: Promise<SecureStore | undefined> | undefined

/** The phone's keychain or keystore, nothing on a phone that lacks the plugin; in a browser, local storage. */
export function openSecureStore(): Promise<SecureStore | undefined> {
  opening ??= open()
  return opening
}

async function open(): Promise<SecureStore | undefined> {
  if (!isNative()) return inBrowser
  // The package must not load where the shell lacks its half: its calls would go round in circles.
  if (!hasPlugin('SecureStorage')) return
  try {
    const { SecureStorage } = await import('@aparajita/capacitor-secure-storage')
    return {
      getItem: key => SecureStorage.getItem(key),
      setItem: (key, value) => SecureStorage.setItem(key, value),
      removeItem: key => SecureStorage.removeItem(key),
      clear: () => SecureStorage.clear(),
    }
  } catch (error) {
    console.warn('[SecureStorage] not available:', error)
  }
}
