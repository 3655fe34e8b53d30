import type { Page } from '@playwright/test'

interface Bundle {
  id: string
  version: string
  status: 'success' | 'pending' | 'error'
}

/** The shell's half of the app's updates: keeps bundles, checks archives and takes back what can't start. */
export class PlayedUpdater {
  /** What lies on the host for updates: addresses, each with its archive's SHA-256. */
  readonly archives = new Map<string, string>()
  /** Versions that can't start. */
  readonly broken = new Set<string>()
  running: Bundle = { id: 'builtin', version: '', status: 'success' }
  private bundles: Bundle[] = []

  readonly plugin = {
    notifyAppReady: () => {},
    setMultiDelay: () => {},
    next: () => {},
    current: () => ({ bundle: this.running }),
    list: () => ({ bundles: this.bundles }),
    download: ({ url, version, checksum }: Record<string, string>) => {
      if (this.archives.get(url!) !== checksum) throw { message: 'Checksum failed' }
      const bundle: Bundle = { id: `b${this.bundles.length}`, version: version!, status: 'pending' }
      this.bundles.push(bundle)
      return bundle
    },
    set: ({ id }: Record<string, string>, page: Page) => {
      const bundle = this.bundles.find(one => one.id === id)!
      if (this.broken.has(bundle.version)) bundle.status = 'error'
      else this.running = bundle
      // The page ends without an answer.
      page.reload().catch(() => {})
      return new Promise(() => {})
    },
  }
}
