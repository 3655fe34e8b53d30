import { isNative, plugin } from './phone.ts'

interface UpdaterPlugin {
  notifyAppReady(): Promise<unknown>
}

/** Tells the bundle updater that this bundle starts; one that never says so is rolled back. */
export function noteBundleStart(): void {
  if (!isNative()) return
  plugin<UpdaterPlugin>('CapacitorUpdater')
    .notifyAppReady()
    .then(
      () => console.debug('[Updater] bundle start noted'),
      error => console.warn('[Updater] bundle start not noted:', error),
    )
}
