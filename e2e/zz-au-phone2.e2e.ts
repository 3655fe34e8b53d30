/*
 * Takes screenshots of the app's three update notices on a played iOS phone, in several window
 * sizes and both colour schemes. Each case gets a context of its own, where the updater, the
 * sign-in and a signed manifest are set up before the page opens, because the app may ask for them
 * as soon as it starts.
 */
import { UPDATE_HOST } from '#build/settings.ts'
import { signManifest } from '#build/update-key.ts'
import { test } from './fixtures.ts'
import { playPhone } from './phone.ts'
import { PlayedUpdater } from './phone-updater.ts'

const sha = 'ab'.repeat(32)
const url = `https://${UPDATE_HOST}/updates/${sha}.zip`
const kinds = { banner: {}, forced: { force_update: true }, native: { min_native_version: '9.0.0' } }
// All cases run inside this one test, so the usual 90 seconds would be short.
test.setTimeout(240_000)
test('shots', async ({ browser, local }) => {
  for (const [kind, more] of Object.entries(kinds))
    for (const colorScheme of ['light', 'dark'] as const)
      for (const [size, viewport] of Object.entries({ phone: { width: 390, height: 844 }, small: { width: 320, height: 568 }, side: { width: 740, height: 360 } })) {
        // Dark is taken at phone size only, which leaves four shots for each kind and twelve in
        // all.
        if (size !== 'phone' && colorScheme === 'dark') continue
        const context = await browser.newContext({ viewport, colorScheme, deviceScaleFactor: 1 })
        const updater = new PlayedUpdater()
        updater.archives.set(url, sha)
        await playPhone(context, 'ios', { CapacitorUpdater: updater.plugin })
        await local.signIn(context, 'ana')
        // Stored by a script that runs before the app's own, so the first paint has the larger
        // text.
        if (size === 'small') await context.addInitScript(() => localStorage.setItem('textScale', '1.3'))
        // The kind's fields come last and replace the defaults before signing, so the signature is
        // made over the final values.
        await local.post('/local/reply', { method: 'GET', path: '/api/updates/manifest', status: 200, body: signManifest({
          latest_bundle_sha: sha, bundle_url: url, sha256: sha, file_size: 5242880, manifest_serial: 3, rollback_to: null,
          min_native_version: '1.0', force_update: false, manifest_signature: null, ...more }) })
        const page = await context.newPage()
        await page.goto(`${local.app}/#/explorer`)
        await page.getByText(/Update ready|Update required|Update the app/).waitFor()
        await page.waitForTimeout(kind === 'banner' ? 3500 : 3500)
        await page.screenshot({ path: `/tmp/shots/au-phone2/${kind}-${colorScheme}-${size}.png` })
        await context.close()
      }
})
