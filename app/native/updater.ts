import type { BundleInfo, CapacitorUpdaterPlugin } from '@capgo/capacitor-updater'
import { plugin } from './phone.ts'

type Updater = Pick<
  CapacitorUpdaterPlugin,
  'notifyAppReady' | 'download' | 'next' | 'set' | 'list' | 'current' | 'setMultiDelay'
>
const updater = () => plugin<Updater>('CapacitorUpdater')

/** The web content in the shell itself, which every phone starts with. */
const BUILT_IN = 'builtin'

/** Tells the shell that this bundle starts; one that never says so is taken back. */
export async function noteBundleStart(): Promise<void> {
  await updater()
    .notifyAppReady()
    .then(
      () => console.debug('[Updater] bundle start noted'),
      error => console.warn('[Updater] bundle start not noted:', error),
    )
}

/** The id of the bundle that runs. */
export async function runningBundle(): Promise<string> {
  const { bundle } = await updater().current()
  return bundle.id === BUILT_IN ? __BUNDLE_ID__ : bundle.version
}

/** Fetches a bundle. Rejects when the archive's SHA-256 is another one. */
export const downloadBundle = (url: string, version: string, checksum: string): Promise<BundleInfo> =>
  updater().download({ url, version, checksum })

/** The downloaded bundle of that id, unless it has failed to start or is incomplete. */
export async function findBundle(version: string): Promise<BundleInfo | undefined> {
  const { bundles } = await updater().list()
  return bundles.find(bundle => bundle.version === version && ['success', 'pending'].includes(bundle.status))
}

/** Runs the bundle from the next start on. */
export const startNextWith = ({ id }: BundleInfo) => updater().next({ id })
/** Keeps a bundle that waits from taking over while the app is only out of sight. */
export const waitUntilKilled = () => updater().setMultiDelay({ delayConditions: [{ kind: 'kill' }] })
/** Runs the bundle at once: the page ends here. */
export const switchTo = ({ id }: BundleInfo) => updater().set({ id })
