/*
 * Takes one signed-in person through the discovery preferences in a single run: a failed load, a
 * refused age, a discard, a save and a reload. The steps share one page, so what one leaves in the
 * form is where the next begins.
 */
import { barriers } from '../../kit/barriers.ts'
import { expect, test } from '../../kit/fixtures.ts'

const SETTINGS = '/api/profile/settings/me'

test('somebody sets whom they want to meet; what could not be loaded is never saved over', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ana')
  // The pattern stays in force until it is unrouted below; only then can "Try again" reach the
  // backend.
  await page.route(`**${SETTINGS}`, route => route.fulfill({ status: 500, json: {} }))
  await page.goto(`${local.site}/profile/explorer-preferences/`)
  await expect(page.getByText('Your preferences could not be loaded')).toBeVisible()
  // The error text is awaited first, because a page that is still loading has no Save button
  // either.
  await expect(page.getByRole('button', { name: 'Save' })).toHaveCount(0)
  await page.unroute(`**${SETTINGS}`)
  await page.getByRole('button', { name: 'Try again' }).click()

  const save = page.getByRole('button', { name: 'Save' })
  const youngest = page.getByLabel('Minimum age')
  await youngest.fill('17')
  await save.click()
  await expect(page.getByText('Minimum age must be between 18 and 99')).toBeVisible()
  await page.getByRole('button', { name: 'Discard' }).click()
  // Discard has to bring back the loaded age, whatever it is; the check is merely that the refused
  // 17 is gone.
  await expect(youngest).not.toHaveValue('17')
  await youngest.fill('31')
  await page.getByRole('switch', { name: 'Stealth Mode' }).click()
  await page.getByRole('tab', { name: 'Weekly times' }).click()
  await page.getByRole('combobox', { name: 'Day' }).click()
  await page.getByRole('option', { name: 'Fri' }).click()
  await page.getByRole('button', { name: 'Add', exact: true }).click()
  expect(await barriers(page)).toEqual([])
  await save.click()
  await expect(page.getByText('Discovery preferences saved successfully!')).toBeVisible()
  await expect(page.getByTitle('Stealth Mode is ON')).toBeAttached()

  await page.reload()
  await expect(youngest).toHaveValue('31')
  // Only the day was chosen above, so 18:00 is the time the form adds when nobody picks one.
  await expect(page.getByRole('button', { name: 'Remove Fri 18:00' })).toBeVisible()
})
