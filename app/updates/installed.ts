import { followLinksAgain } from '../native/app-links.ts'
import { isNative } from '../native/phone.ts'
import { preferences } from '../native/preferences.ts'
import { findBundle, noteBundleStart, runningBundle, switchTo, waitUntilKilled } from '../native/updater.ts'

// What the phone remembers of updates, in the shell's plain store.
const CURRENT = 'live_update_current_sha'
const PENDING = 'live_update_pending_sha'
const SERIAL = 'live_update_last_serial'

/** The id of the bundle that runs: the shell knows; what was written down is for when it can't be asked. */
export const currentBundle = (): Promise<string> =>
  runningBundle().catch(async () => (await preferences.get(CURRENT)) ?? __BUNDLE_ID__)

/** Number of the last manifest that was acted on. Older ones are never acted on again. */
export async function lastSerial(): Promise<number> {
  const serial = Number(await preferences.get(SERIAL))
  return Number.isFinite(serial) ? serial : 0
}

/** Notes a downloaded bundle as the one to run from the next start on. */
export async function keepPending(bundle: string, serial: number): Promise<void> {
  await preferences.set(PENDING, bundle)
  await preferences.set(SERIAL, String(serial))
}

/** Lets the last manifest be acted on once more, but none that is older: half a step back, however often. */
const tryAgain = async () => preferences.set(SERIAL, String(Math.ceil(await lastSerial()) - 0.5))

/** The bundle that waited came to nothing. */
export async function dropPending(): Promise<void> {
  if (!(await preferences.get(PENDING))) return
  await preferences.remove(PENDING)
  await tryAgain()
}

let starting: Promise<void> | undefined

/** At the app's start. Whoever looks for updates waits for it. */
export function startBundle(): Promise<void> {
  starting ??= isNative() ? noteBundleStart().then(finishUpdate) : Promise.resolve()
  return starting
}

/**
 * Finishes what an earlier run has prepared. A bundle that waits is switched to, and counts as installed only once it
 * runs: one that can't start is taken back by the shell, and is found here as failed.
 */
async function finishUpdate() {
  try {
    await waitUntilKilled().catch(() => {})
    const running = await runningBundle()
    const before = await preferences.get(CURRENT)
    await preferences.set(CURRENT, running)
    const pending = await preferences.get(PENDING)
    if (running === pending) return await preferences.remove(PENDING)
    if (!pending) {
      // The shell went back by itself, as it does when it is updated.
      if (before && before !== running) await tryAgain()
      return
    }
    const bundle = await findBundle(pending)
    if (!bundle) return await dropPending()
    followLinksAgain()
    await switchTo(bundle).catch(dropPending)
  } catch (error) {
    console.warn('[Updater] update not finished:', error)
  }
}
