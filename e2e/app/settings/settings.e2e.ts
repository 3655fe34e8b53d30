/*
 * Works through the settings screen as ana. The first test compares what the screen shows with the
 * PUT bodies that reached the local backend, plants a slow and a failing reply on the way and ends
 * signed out, so its steps depend on their order. The second gives the app fake native plugins,
 * and one variable decides whether the biometric prompt fails.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../../kit/fixtures.ts'
import { place, startAs } from '../../kit/page-state.ts'
import { playPhone } from '../../kit/phone.ts'

const ADDRESS = '/api/profile/settings/me'
const control = (page: Page, name: string) => page.getByRole('switch', { name })
/**
 * Takes the last match: where several layers hold a button of that name, the one latest in the
 * document is pressed.
 */
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click()

test('somebody hides, unblocks, rests at night and leaves; each switch shows what the backend has', async ({
  page,
  context,
  local,
}) => {
  await startAs('ana', page, context, local, '/#/settings')
  // Holds the bodies of all saves so far, oldest first, so a check compares the whole list or
  // takes its last entry.
  const saved = async () => (await local.asked(ADDRESS, 'PUT')).map(({ body }) => body)
  await expect(control(page, 'Open Contact')).toBeChecked()

  // Two quick taps: the second waits for the first.
  const stealth = control(page, 'Stealth Mode')
  // The 300 ms keep the first save open while the second tap lands. Two bodies in the order of the
  // taps show that neither was dropped.
  await local.post('/local/reply', { method: 'PUT', path: ADDRESS, delay_ms: 300 })
  await stealth.click()
  await stealth.click()
  await expect.poll(saved).toEqual([{ is_stealth_mode: true }, { is_stealth_mode: false }])
  await expect(stealth).not.toBeChecked()
  await local.post('/local/reply', { method: 'PUT', path: ADDRESS, status: 500 })
  // A refused save has to leave the switch off, which is why the next tap turns the mode on.
  await stealth.click()
  await expect(page.getByText('Failed to update setting')).toBeVisible()
  await expect(stealth).not.toBeChecked()
  await stealth.click()
  await expect(page.getByText('Stealth Mode Active')).toBeVisible()

  await press(page, /^Profile Visibility/)
  await press(page, /^Hidden/)
  await expect(page.getByRole('button', { name: 'Profile Visibility Hidden' })).toBeVisible()

  await page.getByLabel('From', { exact: true }).fill('22:30')
  const nights = { quiet_hours_end: null, quiet_hours_timezone: 'UTC' }
  await expect
    .poll(async () => (await saved()).at(-1))
    .toMatchObject({ quiet_hours_start: '22:30', ...nights })

  const { profile_secure_id } = await local.person('cleo')
  const request = { profile_secure_id, reason: 'Other' }
  // Blocks cleo through the page's own client, so the list has one entry and is empty after
  // Unblock.
  await page.evaluate(body => window.ApiUtils!.post('/api/block', body), request)
  await press(page, 'Blocked Users')
  await press(page, 'Unblock Cleo')
  await page.getByRole('dialog', { name: 'Unblock Cleo?' }).getByRole('button', { name: 'Unblock' }).click()
  await expect(page.getByText('No blocked users')).toBeVisible()
  await page.keyboard.press('Escape')

  await page.getByText('Larger').click()
  expect(await page.evaluate(() => getComputedStyle(document.documentElement).fontSize)).toBe('21px')
  await press(page, 'Log Out')
  await page.getByRole('dialog', { name: 'Log Out?' }).getByRole('button', { name: 'Log Out' }).click()
  await expect.poll(() => place(page)).toBe('#/login')
})

test('the app’s lock is turned on by its owner alone', async ({ page, context, local }) => {
  // The fake prompt reads this at each call: a code makes it throw, an empty string lets it
  // succeed.
  let refusal = 'userCancel'
  const phone = await playPhone(context, 'android', {
    BiometricAuthNative: {
      checkBiometry: () => ({ isAvailable: true, biometryType: 2, code: '' }),
      internalAuthenticate: () => {
        if (refusal) throw { code: refusal, message: refusal }
      },
    },
    PrivacyScreenNative: { setEnabled: () => {} },
  })
  await startAs('ana', page, context, local, '/#/settings')
  const lock = control(page, 'App Lock')
  await expect(lock).toHaveAccessibleDescription(
    /^Require Face ID or PIN .* Also blocks screenshots while on\.$/,
  )
  await lock.click()
  // The switch is off before the tap too, so without waiting for the prompt the unchecked test
  // could pass before anything had happened.
  await expect.poll(() => phone.calls.some(({ name }) => name.endsWith('internalAuthenticate'))).toBe(true)
  await expect(lock).toBeEnabled()
  await expect(lock).not.toBeChecked()
  refusal = ''
  await lock.click()
  await expect(page.getByText('App Lock is on — Face ID or PIN required to open the app')).toBeVisible()
  await expect(lock).toBeChecked()
  expect(phone.keychain.get('lu_app_lock_mirror')).toBe('1')
})
