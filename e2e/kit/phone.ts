import type { BrowserContext, Page } from '@playwright/test'
import { PlayedUpdater } from './phone-updater.ts'

/** A plugin's method also gets the page that calls it. */
type Plugins = Record<string, Record<string, (options: Record<string, string>, page: Page) => unknown>>

export interface Phone {
  /** What the app asked of the phone, oldest first: `Browser.open`. */
  calls: { name: string; options: Record<string, string> }[]
  /** The phone's own stores. They outlive the web view's storage. */
  preferences: Map<string, string>
  keychain: Map<string, string>
  /** Sends an event of a plugin, such as `App`, `appStateChange`, `{ isActive: false }`. */
  emit: (page: Page, plugin: string, event: string, payload?: unknown) => Promise<void>
}

const PREFIX = 'capacitor-storage_'

/**
 * Makes every page of this context run as on a phone: it plays the bridge between the web view and the shell.
 * `plugins` adds to what the phone can do, or replaces it. A plugin's method may throw `{ code, message }`.
 */
export async function playPhone(
  context: BrowserContext,
  platform: 'ios' | 'android' = 'ios',
  plugins: Plugins = {},
): Promise<Phone> {
  const preferences = new Map<string, string>()
  const keychain = new Map<string, string>()
  const calls: Phone['calls'] = []
  const all: Plugins = {
    Preferences: {
      get: ({ key }) => ({ value: preferences.get(key!) ?? null }),
      set: ({ key, value }) => void preferences.set(key!, value!),
      remove: ({ key }) => void preferences.delete(key!),
    },
    SecureStorage: {
      internalGetItem: ({ prefixedKey }) => ({
        data: keychain.get(prefixedKey!.slice(PREFIX.length)) ?? null,
      }),
      internalSetItem: ({ prefixedKey, data }) => void keychain.set(prefixedKey!.slice(PREFIX.length), data!),
      internalRemoveItem: ({ prefixedKey }) => ({
        success: keychain.delete(prefixedKey!.slice(PREFIX.length)),
      }),
      internalClearItemsWithPrefix: () => keychain.clear(),
    },
    App: { getInfo: () => ({ version: '1.0.0' }) },
    Browser: { open: () => {}, close: () => {} },
    CapacitorUpdater: new PlayedUpdater().plugin,
    SplashScreen: { hide: () => {} },
    ...plugins,
  }
  await context.exposeBinding('phoneCall', async ({ page }, plugin: string, method: string, options = {}) => {
    calls.push({ name: `${plugin}.${method}`, options })
    try {
      return { value: await all[plugin]?.[method]?.(options, page) }
    } catch (error) {
      const { code, message } = error as { code?: string; message?: string }
      return { error: { code, message } }
    }
  })
  const headers = Object.entries(all).map(([name, methods]) => ({
    name,
    methods: [
      { name: 'addListener', rtype: 'callback' },
      { name: 'removeListener', rtype: 'promise' },
      ...Object.keys(methods).map(method => ({ name: method, rtype: 'promise' })),
    ],
  }))
  await context.addInitScript(installBridge, { platform, headers })
  return {
    calls,
    preferences,
    keychain,
    emit: (page, plugin, event, payload) =>
      page.evaluate(
        ([name, detail]) => void window.dispatchEvent(new CustomEvent(`phone:${name}`, { detail })),
        [`${plugin}.${event}`, payload] as const,
      ),
  }
}

/** Runs in the page, before everything else. */
function installBridge({ platform, headers }: { platform: string; headers: unknown[] }) {
  // biome-ignore lint/suspicious/noExplicitAny: the shell's bridge has no types of its own
  const page = window as any
  const listeners = new Map<string, () => void>()
  // The oldest phones that can run the app lack it.
  Reflect.deleteProperty(URL, 'canParse')
  page.Capacitor = {
    PluginHeaders: headers,
    async nativePromise(plugin: string, method: string, options?: Record<string, string>) {
      if (method === 'removeListener') return listeners.get(options!.callbackId!)?.()
      const { value, error } = await page.phoneCall(plugin, method, options)
      if (error) throw Object.assign(new Error(error.message), { code: error.code })
      return value
    },
    nativeCallback(
      plugin: string,
      _: string,
      options: { eventName: string },
      callback: (data: unknown) => void,
    ) {
      const event = `phone:${plugin}.${options.eventName}`
      const listener = (told: Event) => callback((told as CustomEvent).detail)
      const id = String(listeners.size)
      listeners.set(id, () => window.removeEventListener(event, listener))
      window.addEventListener(event, listener)
      return id
    },
  }
  if (platform === 'ios') page.webkit = { messageHandlers: { bridge: {} } }
  else page.androidBridge = {}
  // A phone build carries the address of its API; this one is served by it.
  Object.defineProperty(page, 'NATIVE_API_URL', { value: location.origin, writable: true })
  Object.defineProperty(page, '__LU_FORCE_EMPTY_API_URL__', { get: () => undefined, set: () => {} })
}
