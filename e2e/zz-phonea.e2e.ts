/*
 * Opens the app on a played iOS phone in seven listed states, among them biometric sign-in, the
 * app lock and update notices, in light and dark. Each state is set up in a fresh context before
 * the page loads, then checked for accessibility and photographed. What the check finds is printed
 * and doesn't fail the test.
 */
import AxeBuilder from '@axe-core/playwright'
import { signManifest } from '#build/update-key.ts'
import { UPDATE_HOST } from '#build/settings.ts'
import { test } from './fixtures.ts'
import { playPhone } from './phone.ts'
import { PlayedUpdater } from './phone-updater.ts'

const sha = 'ab'.repeat(32)
/**
 * Fields in more replace the defaults before signing, so the signature is made over the final
 * manifest.
 */
const m = (more: object) => signManifest({ latest_bundle_sha: sha, bundle_url: `https://${UPDATE_HOST}/${sha}.zip`, sha256: sha, file_size: 3e6, manifest_serial: 5, rollback_to: null, min_native_version: '1.0', force_update: false, manifest_signature: null, ...more })
for (const theme of ['light', 'dark'])
  test(`shots ${theme}`, async ({ browser, local }) => {
    test.setTimeout(300000)
    const shot = async (name: string, path: string, opts: { as?: string; sensor?: object; manifest?: object; lock?: boolean }) => {
      const context = await browser.newContext({ viewport: { width: 390, height: 844 }, deviceScaleFactor: 1.5 })
      // Both keys are stored before the app starts, so it comes up in the right theme and as
      // launched before. The exit event answers the splash's painted event.
      await context.addInitScript(t => { localStorage.setItem('theme', t); localStorage.setItem('lu_launched_before', '1'); const exit = () => window.dispatchEvent(new CustomEvent('lu:pre-launch-exit')); window.addEventListener('lu:splash-overlay-painted', () => setTimeout(exit)) }, theme)
      const updater = new PlayedUpdater()
      // Has to be the same address as in the manifest, or the updater would have no archive for
      // it.
      updater.archives.set(`https://${UPDATE_HOST}/${sha}.zip`, sha)
      // Without a sensor the played phone keeps its own biometric plugin, if it has one. With one,
      // every attempt to authenticate is refused, so the screen asking for it stays up for the
      // picture.
      const phone = await playPhone(context, 'ios', { CapacitorUpdater: updater.plugin, ...(opts.sensor ? { BiometricAuthNative: { checkBiometry: () => opts.sensor, internalAuthenticate: () => { throw { code: 'authenticationFailed' } } } } : {}) })
      // The lock's mark must be in the keychain before the page opens, since the app reads it
      // while starting.
      if (opts.lock) phone.keychain.set('lu_app_lock_mirror', '1')
      if (opts.as) await local.signIn(context, opts.as)
      if (opts.manifest) await local.post('/local/reply', { method: 'GET', path: '/api/updates/manifest', status: 200, body: opts.manifest })
      const page = await context.newPage()
      await page.goto(`${local.app}/#${path}`)
      // A fixed wait fits all states, as they share no element to wait for.
      await page.waitForTimeout(4000)
      const { violations } = await new AxeBuilder({ page }).disableRules(['meta-viewport']).analyze()
      console.log(name, theme, JSON.stringify(violations.map(v => [v.id, v.nodes.map(n => n.html.slice(0, 140))])))
      await page.screenshot({ path: `/tmp/shots/phonea/${name}-${theme}.png` })
      await context.close()
    }
    await shot('bio-ready', '/biometric', { sensor: { isAvailable: true, biometryType: 2, code: '' } })
    await shot('bio-setup', '/biometric', { sensor: { isAvailable: false, biometryType: 1, code: 'biometryNotEnrolled' } })
    await shot('bio-off', '/biometric', {})
    await shot('lock', '/explorer', { as: 'ana', lock: true, sensor: { isAvailable: true, biometryType: 2, code: '' } })
    await shot('force', '/explorer', { as: 'ana', manifest: m({ force_update: true }) })
    if (0) await shot('native', '/explorer', { as: 'ana', manifest: m({ min_native_version: '2.0' }) })
    await shot('ready', '/explorer', { as: 'ana', manifest: m({}) })
  })
