/*
 * Takes Ana through her account page in one session: password, Google link, data download, login
 * activity and deactivation. The order counts: the activity list is expected to begin with the
 * password change, and deactivation asks for the new password and ends the session.
 */
import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { expect, test } from '../../kit/fixtures.ts'

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).click()
/**
 * Returns a locator, which looks nothing up yet; the wait for the dialog happens at the first
 * action on it.
 */
const open = async (page: Page, row: string | RegExp, name: string) => {
  await press(page, row)
  return page.getByRole('dialog', { name })
}

test('a new password, another Google account, a copy of one’s data; then the account rests', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/account/`)

  const password = await open(page, 'Change Password', 'Change Password')
  // Searched within the dialog, because the row that opens it bears the same name.
  const submit = password.getByRole('button', { name: 'Change Password' })
  await password.getByLabel('Current password', { exact: true }).fill('wrong')
  await password.getByLabel('New password', { exact: true }).fill('Lanterns-7')
  await password.getByLabel('Confirm new password', { exact: true }).fill('Lanterns-7')
  await submit.click()
  await expect(password.getByRole('alert')).toHaveText(/This password is wrong/)
  // Only this field is filled again, so the refusal must have left the dialog open and both new
  // password fields as they were.
  await password.getByLabel('Current password', { exact: true }).fill('lumora-demo')
  await submit.click()
  await expect(password).toHaveCount(0)

  await press(page, 'Unlink Google')
  await expect(page.getByText('Google account unlinked')).toBeVisible()
  // The wait begins before the press and is awaited after it; otherwise a tab that opens at once
  // could be missed.
  const consent = context.waitForEvent('page')
  await press(page, 'Link Google')
  const other = await consent
  await other.getByRole('link', { name: /Somebody new/ }).click()
  await expect(other.getByText('Google account linked successfully')).toBeVisible()
  await expect(other.getByRole('button', { name: 'Unlink Google' })).toBeVisible()
  await expect(other).toHaveURL(/\/account\/$/)
  await other.close()

  const download = page.waitForEvent('download')
  await press(page, /^Download My Data/)
  // path() resolves only once the download is complete, so the file can be read straight away.
  const file = await (await download).path()
  expect(JSON.parse(readFileSync(file, 'utf8')).profile.nick_name).toBe('Ana')

  const activity = await open(page, /^Login Activity/, 'Login Activity')
  await expect(activity.getByRole('listitem').first()).toContainText('Password changed')
  await page.keyboard.press('Escape')

  const rest = await open(page, 'Deactivate Account', 'Deactivate Account?')
  await rest.getByLabel('Your password').fill('Lanterns-7')
  await rest.getByRole('button', { name: 'Deactivate Account' }).click()
  await expect(page.getByText('Account deactivated. You will be logged out.')).toBeVisible()
  await page.waitForURL(url => url.pathname === '/')
  // The cookie is no way back in. Where the page had gone before the answer came, the next one tells it again.
  await expect.poll(async () => (await local.asked('/api/auth/logout')).at(-1)).toMatchObject({ status: 200 })
  // Signed out by now, Ana must be sent from the account page to the login.
  await page.goto(`${local.site}/account/`)
  await page.waitForURL(/\/auth\/login/)
})
