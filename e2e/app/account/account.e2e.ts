/*
 * Drives the account page in a browser against a local backend, with the phone's plugins played by
 * stubs. The first test changes the address, turns on the second factor, saves the data and signs
 * out everywhere; its steps build on each other, as the push token from the start is what gets
 * deleted near the end. The second deletes the account. Both look at what the backend received or
 * still holds, not only at the page.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../../kit/fixtures.ts'
import { place, startAs } from '../../kit/page-state.ts'
import { playPhone } from '../../kit/phone.ts'

/**
 * Takes the last match, since a click on a name that several buttons share would fail.
 */
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click()
const sheet = (page: Page, name: string) => page.getByRole('dialog', { name })

test('a new address, a second factor, a copy of one’s data; then every device is signed out', async ({
  page,
  context,
  local,
}) => {
  const phone = await playPhone(context, 'ios', {
    PushNotifications: {
      checkPermissions: () => ({ receive: 'granted' }),
      register: () => {},
      unregister: () => {},
    },
    Filesystem: { writeFile: () => ({ uri: 'file' }) },
  })
  await startAs('ana', page, context, local, '/#/account')
  // The token is handed over only after the app has asked to register.
  await expect.poll(() => phone.calls.some(({ name }) => name === 'PushNotifications.register')).toBe(true)
  await phone.emit(page, 'PushNotifications', 'registration', { value: 'push-1' })

  await press(page, 'Change email')
  await page.getByLabel('New email address').fill(' anna@lumora.example ')
  await page.getByLabel('Confirm your password').fill('lumora-demo')
  await press(page, 'Send Verification Code')
  await page.getByLabel('6-digit code').fill('123456')
  await press(page, 'Confirm New Email')
  await expect(page.getByText('anna@lumora.example', { exact: true })).toBeVisible()

  await press(page, /^Two-Factor/)
  await press(page, 'Enable Two-Factor Authentication')
  await expect(page.getByRole('button', { name: 'Two-Factor Authentication Enabled' })).toBeVisible()

  await press(page, /^Download My Data/)
  await press(page, 'Download Data')
  const written = () => phone.calls.find(({ name }) => name === 'Filesystem.writeFile')?.options
  await expect.poll(() => written()?.directory).toBe('DOCUMENTS')
  expect(JSON.parse(written()!.data!).profile.nick_name).toBe('Ana')

  // Called off while it waits for a network, nothing is sent when there is one.
  const devices = sheet(page, 'Log Out All Devices?')
  // Asks the backend anew at each call, so it tells what has arrived by then.
  const ended = () => local.asked('/api/account/logout-all-devices')
  await press(page, /^Log Out All Devices/)
  await context.setOffline(true)
  await devices.getByRole('button', { name: 'Log Out All Devices' }).click()
  await expect(devices).toContainText('You are offline')
  await devices.getByRole('button', { name: 'Cancel' }).click()
  await expect(devices).toHaveCount(0)
  await context.setOffline(false)
  // Gives a request held back while offline the time to go out. Looked at right after the network
  // returns, the list could be empty too early.
  await press(page, /^Login Activity/)
  await expect(sheet(page, 'Login Activity')).toContainText('Email address verified')
  await page.keyboard.press('Escape')
  expect(await ended()).toEqual([])

  const path = '/api/account/logout-all-devices'
  // Holds the answer back for half a second, so that the event sent below can overtake it.
  await local.post('/local/reply', { method: 'POST', path, delay_ms: 500 })
  await press(page, /^Log Out All Devices/)
  await devices.getByRole('button', { name: 'Log Out All Devices' }).click()
  await expect.poll(() => local.asked('/api/notifications/device-token', 'DELETE')).toHaveLength(1)
  // The backend is quicker to end the session than to say so.
  await local.post('/local/emit', { to: 'ana', event: 'session_invalidated' })
  await expect(page.getByText('All sessions logged out')).toBeVisible()
  await expect.poll(() => place(page)).toBe('#/login')
  // Arrays must match in length too: exactly one request arrived, and it succeeded although the
  // session ended first.
  expect(await ended()).toMatchObject([{ status: 200 }])
  expect(await page.evaluate(() => localStorage.getItem('jwt'))).toBeNull()
})

test('an account goes with its password, and with all that was in it', async ({ page, context, local }) => {
  // Without a listener, Playwright dismisses the browser's own dialogs, which would answer no to a
  // question.
  page.on('dialog', dialog => dialog.accept())
  // Installed before the page opens, so that the timers of the page follow this clock.
  await page.clock.install()
  await startAs('ana', page, context, local, '/#/account')
  await press(page, 'Delete Account')
  const removal = sheet(page, 'Delete Account?')
  const go = removal.getByRole('button', { name: 'Yes, Delete My Account' })
  await go.click()
  await expect(page.getByText('Password is required to delete your account')).toBeVisible()
  await page.getByLabel('Enter your password to confirm').fill('lumora')
  await go.click()
  await expect(page.getByText('This password is wrong.')).toBeVisible()
  await page.getByLabel('Enter your password to confirm').fill('lumora-demo')
  // There is a lot to delete: that takes longer than other answers may.
  const path = '/api/account/delete'
  await local.post('/local/reply', { method: 'POST', path, delay_ms: 2000 })
  // Listens before the click, or a quick request could be missed.
  const asked = page.waitForRequest(`**${path}`)
  await go.click()
  await asked
  // Moves only the page's time by 15 seconds, while the backend takes two real ones. The request
  // has to be under way by now, for a time limit that starts with it to be put to the test.
  await page.clock.fastForward(15_000)
  await expect(page.getByText('Account deleted')).toBeVisible()
  await expect.poll(() => place(page)).toBe('#/login')
  expect(await local.person('ana')).toBeUndefined()
})
