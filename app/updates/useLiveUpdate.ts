import { readonly, ref } from 'vue'
import type { UpdateManifest } from '#core/records/updates.ts'
import { isNative, platform } from '../native/phone.ts'
import { downloadBundle, findBundle, startNextWith, switchTo, waitUntilKilled } from '../native/updater.ts'
import { nativeVersion } from '../native/version.ts'
import { fetchManifest } from './api.ts'
import { currentBundle, dropPending, keepPending, lastSerial, startBundle } from './installed.ts'
import { failAs, report, textOf, UpdateFailure } from './report.ts'
import { isOlder, isSafeSource, judgeSerial } from './rules.ts'
import { isGenuine } from './signature.ts'

export type LiveUpdateStatus =
  | 'idle'
  | 'checking'
  /** The shell is older than the newest bundle needs. */
  | 'incompatible'
  | 'downloading'
  | 'verified'
  /** It runs from the next start on, or as soon as the person agrees. */
  | 'pending_apply'
  | 'failed'

/** Milliseconds between two looks for an update. */
const BETWEEN = 60_000

const status = ref<LiveUpdateStatus>('idle')
const pendingBundle = ref<{ sha: string; size: number } | null>(null)
const forceUpdateRequired = ref(false)
const nativeUpdateRequired = ref(false)
const nativeUpdateForced = ref(false)
const updateReadyVisible = ref(false)
/** The switch is under way: the page is about to end. */
const isApplying = ref(false)
let lastCheck = 0

const isUnderWay = () => ['checking', 'downloading', 'verified'].includes(status.value)

/**
 * Looks for newer web content, and prepares it. Called at every start and return to the app: one that waits for its
 * moment may be followed by one that can't.
 */
async function checkForUpdate(): Promise<void> {
  if (isUnderWay() || isApplying.value || Date.now() - lastCheck < BETWEEN) return
  lastCheck = Date.now()
  if (!isNative()) return
  const before = status.value === 'failed' ? 'idle' : status.value
  status.value = 'checking'
  try {
    status.value = await check(before)
  } catch (error) {
    status.value = 'failed'
    if (error instanceof UpdateFailure) void report(error.type, error.bundle, error.message)
    else console.warn('[Updater]', error)
  }
}

/** Where there is nothing new, all stays as it was `before`. */
async function check(before: LiveUpdateStatus): Promise<LiveUpdateStatus> {
  await startBundle()
  const manifest = await readManifest().catch(failAs('manifest_check_failed', 'unknown'))
  const latest = manifest?.latest_bundle_sha
  if (!manifest || !latest) return before
  const refuse = failAs('verify_failed', latest)

  if (!isGenuine(manifest)) refuse('manifest_signature_invalid')
  const serial = judgeSerial(manifest, await lastSerial())
  if (serial === 'known') return before
  if (serial === 'replay') refuse('manifest_serial_replay')

  if (isOlder(await nativeVersion(), manifest.min_native_version ?? '')) {
    nativeUpdateForced.value = !!manifest.force_update
    // "Not now" holds until the next start, unless nobody may go on without it.
    if (before !== 'incompatible' || manifest.force_update) nativeUpdateRequired.value = true
    void report('incompatible_native', latest)
    return 'incompatible'
  }
  const target = manifest.rollback_to || latest
  if (target === (await currentBundle())) return 'idle'
  if (!isSafeSource(manifest, target)) refuse('manifest_bundle_invalid')
  return install(manifest, target)
}

async function readManifest(): Promise<UpdateManifest | null> {
  return fetchManifest({
    platform: platform(),
    channel: 'production',
    native_version: await nativeVersion(),
    current_bundle: await currentBundle(),
  })
}

async function install(manifest: UpdateManifest, target: string): Promise<LiveUpdateStatus> {
  status.value = 'downloading'
  void report('download_started', target)
  const download = async () =>
    (await findBundle(target)) ?? downloadBundle(manifest.bundle_url ?? '', target, target)
  const bundle = await download().catch(failAs('download_failed', target))
  status.value = 'verified'
  pendingBundle.value = { sha: target, size: manifest.file_size }
  try {
    if (!manifest.force_update) {
      await startNextWith(bundle)
      await waitUntilKilled().catch(error => {
        void report('apply_failed', target, `setMultiDelay: ${textOf(error, 150)}`)
      })
    }
    await keepPending(target, manifest.manifest_serial)
  } catch (error) {
    return failAs('apply_failed', target)(error)
  }
  if (manifest.force_update) forceUpdateRequired.value = true
  else {
    updateReadyVisible.value = true
    void report('download_succeeded', target)
  }
  return 'pending_apply'
}

/** Switches to the downloaded bundle: the page ends here, unless that fails. */
async function applyNow(): Promise<void> {
  const sha = pendingBundle.value?.sha
  if (!sha || isApplying.value) return
  isApplying.value = true
  try {
    const bundle = await findBundle(sha)
    if (!bundle) throw new Error('The bundle is gone')
    await switchTo(bundle)
  } catch (error) {
    isApplying.value = false
    void report('apply_failed', sha, textOf(error))
    // The next check fetches it anew.
    await dropPending().catch(() => {})
    status.value = 'failed'
  }
  updateReadyVisible.value = false
}

const dismissNativeUpdate = () => {
  if (!nativeUpdateForced.value) nativeUpdateRequired.value = false
}
const dismissUpdateReady = () => {
  updateReadyVisible.value = false
}

/** New versions of the app's web content, without a store in between. */
export const useLiveUpdate = () => ({
  status: readonly(status),
  pendingBundle: readonly(pendingBundle),
  forceUpdateRequired: readonly(forceUpdateRequired),
  nativeUpdateRequired: readonly(nativeUpdateRequired),
  nativeUpdateForced: readonly(nativeUpdateForced),
  updateReadyVisible: readonly(updateReadyVisible),
  isApplying: readonly(isApplying),
  /** Where a newer shell is had: the app that hands out test versions, or the site. */
  nativeUpdateUrl: platform() === 'ios' ? 'itms-beta://' : `${__SITE_ORIGIN__}/get-app/`,
  checkForUpdate,
  applyNow,
  dismissNativeUpdate,
  dismissUpdateReady,
})
