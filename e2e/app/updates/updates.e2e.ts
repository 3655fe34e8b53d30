import type { Page } from '@playwright/test'
import { UPDATE_HOST } from '#build/settings.ts'
import { signManifest } from '#build/update-key.ts'
import type { UpdateEvent, UpdateManifest } from '#core/records/updates.ts'
import { expect, type Local, test } from '../../kit/fixtures.ts'
import { isConnected } from '../../kit/page-state.ts'
import { playPhone } from '../../kit/phone.ts'
import { PlayedUpdater } from '../../kit/phone-updater.ts'

/**
 * Two made-up checksums of 64 hex digits, the length of a SHA-256: 'ab' and 'cd', 32 times each.
 */
const [first, second] = ['ab', 'cd'].map(pair => pair.repeat(32)) as [string, string]
const addressOf = (sha: string) => `https://${UPDATE_HOST}/updates/${sha}.zip`

/**
 * Changes go in before signing, so a manifest altered through them still has a valid signature and
 * has to be refused for another reason.
 */
const manifestOf = (sha: string, serial: number, changes: Partial<UpdateManifest> = {}) =>
  signManifest({
    latest_bundle_sha: sha,
    bundle_url: addressOf(sha),
    sha256: sha,
    file_size: 5 * 1024 * 1024,
    manifest_serial: serial,
    rollback_to: null,
    min_native_version: '1.0',
    force_update: false,
    manifest_signature: null,
    ...changes,
  })
const publish = (local: Local, body: UpdateManifest) =>
  local.post('/local/reply', { method: 'GET', path: '/api/updates/manifest', status: 200, body })

/** What the backend has heard of updates so far. */
const heard = async (local: Local) =>
  (await local.asked<UpdateEvent>('/api/updates/event')).map(
    ({ body }) => body.error_message ?? body.event_type,
  )

/**
 * Prepares the phone and signs in but opens no page, so that a test can publish before the first
 * load.
 */
async function start(page: Page, local: Local, platform: 'ios' | 'android' = 'ios') {
  const updater = new PlayedUpdater()
  const phone = await playPhone(page.context(), platform, {
    App: { getInfo: () => ({ version: '1.0.0' }) },
    CapacitorUpdater: updater.plugin,
  })
  await local.signIn(page.context(), 'ana')
  /** Comes back to the app a good minute later. */
  const comeBack = async () => {
    await page.evaluate(() => {
      // Each return wraps the clock of the one before, so the shifts add up: three returns put the
      // page 180,003 ms ahead. A reload brings the real clock back.
      const now = Date.now
      Date.now = () => now() + 60_001
    })
    await phone.emit(page, 'App', 'appStateChange', { isActive: true })
  }
  return { updater, phone, comeBack }
}
const ready = (page: Page) => page.getByRole('alert').filter({ hasText: 'Update ready' })

test('only what its publisher has signed is ever installed', async ({ page, local }) => {
  const { updater, phone, comeBack } = await start(page, local)
  updater.archives.set(addressOf(first), first)
  phone.preferences.set('live_update_last_serial', '10')

  const evil = `https://evil.example/${first}.zip`
  // Measured against the stored serial 10: 9 is a replay even when it asks for a rollback, and 11
  // is new enough to fail for its own reason. The first one is changed after signing, which breaks
  // the signature.
  const refused: [UpdateManifest, string][] = [
    [{ ...manifestOf(first, 11), force_update: true }, 'manifest_signature_invalid'],
    [manifestOf(first, 9), 'manifest_serial_replay'],
    [manifestOf(first, 9, { rollback_to: first }), 'manifest_serial_replay'],
    [manifestOf(first, 11, { bundle_url: evil }), 'manifest_bundle_invalid'],
    [manifestOf(first, 11, { sha256: second }), 'manifest_bundle_invalid'],
  ]
  await publish(local, refused[0]![0])
  await page.goto(`${local.app}/#/explorer`)
  for (const i of refused.keys()) {
    // The whole list is compared, so a refusal reported twice fails as well. With i = 1 it must be
    // the signature, then the replay. The next manifest goes out only after that.
    await expect.poll(() => heard(local)).toEqual(refused.slice(0, i + 1).map(([, reason]) => reason))
    const next = refused[i + 1]
    if (!next) break
    await publish(local, next[0])
    await comeBack()
  }
  expect(phone.calls.map(({ name }) => name)).not.toContain('CapacitorUpdater.download')

  // The host has another archive under that address.
  updater.archives.set(addressOf(first), second)
  // Serial 11 is still good, because the refusals have not moved the stored 10.
  await publish(local, manifestOf(first, 11))
  await comeBack()
  await expect
    .poll(async () => (await heard(local)).slice(-2))
    .toEqual(['download_started', 'Checksum failed'])
  // A download that fails its checksum does not use up the serial either.
  expect(phone.preferences.get('live_update_last_serial')).toBe('10')
})

test('an update waits for its moment; one that cannot start is taken back and tried again', async ({
  page,
  local,
}) => {
  const { updater, phone } = await start(page, local)
  for (const sha of [first, second]) updater.archives.set(addressOf(sha), sha)
  await publish(local, manifestOf(first, 1))
  await page.goto(`${local.app}/#/settings`)
  // The download must be over before looking for the notice; otherwise its absence would prove
  // nothing.
  await expect.poll(() => phone.preferences.get('live_update_pending_sha')).toBe(first)
  await expect(ready(page)).toHaveCount(0)
  // Only the hash changes, so the page is not loaded again and the waiting update is still the
  // same one.
  await page.evaluate(() => void location.assign('#/explorer'))
  await expect(ready(page)).toContainText('Restart to get the latest version · 5.0 MB')
  await ready(page).getByRole('button', { name: 'Restart' }).click()
  await expect.poll(() => phone.preferences.get('live_update_current_sha')).toBe(first)
  await expect.poll(() => phone.preferences.has('live_update_pending_sha')).toBe(false)

  // From here the second archive downloads but cannot start.
  updater.broken.add(second)
  const forced = manifestOf(second, 2, { force_update: true })
  const modal = page.getByRole('alertdialog', { name: 'Update required' })
  // A page that comes to the front asks again: there may be more questions than loads.
  for (let n = 0; n < 6; n++) await publish(local, forced)
  await page.reload()
  // The button restarts the page, so the wait for the load has to be in place before the press.
  const back = page.waitForEvent('load')
  await modal.getByRole('button', { name: 'Update now' }).click()
  await back
  // The failed start has fallen back to the first bundle, and the demand is made again.
  await expect(modal).toBeVisible()
  expect(updater.running.version).toBe(first)
  // It has been mended. Whoever ends the app instead of pressing the button gets it with the next start.
  updater.broken.clear()
  await page.reload()
  await expect.poll(() => phone.preferences.get('live_update_current_sha')).toBe(second)
})

test('a shell that is too old is told where to get a newer one', async ({ page, local }) => {
  // The played shell calls itself 1.0.0, just below the 1.0.1 that the manifests ask for.
  const { phone } = await start(page, local, 'android')
  // One for each start, and for coming back from the window that opens.
  for (let n = 0; n < 4; n++) await publish(local, manifestOf(first, 1, { min_native_version: '1.0.1' }))
  await page.goto(`${local.app}/#/explorer`)
  const modal = page.getByRole('alertdialog', { name: 'Update the app' })
  const opened = page.waitForEvent('popup')
  await modal.getByRole('button', { name: 'Get the update' }).click()
  await (await opened).close()
  await modal.getByRole('button', { name: 'Not now' }).click()
  await expect(modal).toHaveCount(0)

  await page.reload()
  // 'Not now' holds only until the next start.
  await expect(modal).toBeVisible()
  // A call comes first: beneath it, nobody could answer or hang up.
  await isConnected(page)
  const call = { call_id: '7', caller_id: 102, caller_name: 'Ben', call_type: 'audio', offer: null }
  await local.post('/local/emit', { to: 'ana', event: 'incoming_call', payload: call })
  await page.getByRole('button', { name: 'Decline call' }).click()
  await expect(modal).toBeVisible()
  // The back button closes the window and goes no further: the app must not be minimized by the
  // same press.
  await phone.emit(page, 'App', 'backButton', { canGoBack: true })
  await expect(modal).toHaveCount(0)
  expect(phone.calls.map(({ name }) => name)).not.toContain('App.minimizeApp')
})
