/*
 * Takes one person through the preferences form and back to the explorer. The form refuses equal
 * ages, asks before unsaved changes are left, and saves once; the body of that request is compared
 * with what was chosen. The return must then start exactly one new search with the saved values.
 */
import { expect, test } from '../../kit/fixtures.ts'
import { place, startAs } from '../../kit/page-state.ts'

test('whom somebody wants to meet is kept, and the explorer searches for them at once', async ({
  page,
  context,
  local,
}) => {
  await startAs('ana', page, context, local, '/#/explorer')
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
  // The older address still works, but the place shown is the newer one.
  await page.evaluate(() => {
    location.hash = '#/discovery-preferences'
  })
  await expect(page.getByLabel('Min Age')).toHaveValue('24')
  expect(place(page)).toBe('#/explorer-preferences')

  await page.getByRole('combobox', { name: 'Preferred Gender' }).click()
  await page.getByRole('option', { name: 'Men & Women' }).click()
  await button('Gift Required 🎁').click()
  await button('Diamond, $25').click()
  // More than the form allows: 900 is saved and shown as 500.
  await page.getByLabel('Max Distance').fill('900')
  // The minimum is 24 as well, and equal ages are refused.
  await page.getByLabel('Max Age').fill('24')
  await button('Save Preferences').click()
  await expect(page.getByText('Minimum age must be less than maximum age')).toBeVisible()
  await page.getByLabel('Max Age').fill('35')
  await button('Go back').click()
  await expect(page.getByText('Leave without saving?')).toBeVisible()
  await button('Cancel').click()
  await button('Save Preferences').click()
  await expect(page.getByText('Preferences saved')).toBeVisible()
  await expect(page.getByLabel('Max Distance')).toHaveValue('500')
  const [saved, ...more] = await local.asked('/api/profile/settings/me', 'PUT')
  expect(more).toEqual([])
  expect(saved!.body).toMatchObject({
    preferred_gender: 'Both',
    max_age: 35,
    max_distance: 500,
    explorer_call_policy: 'gift_required',
    call_gift_min_cents: 2500,
  })

  const searches = () => local.asked('/api/search/')
  // Counted before leaving, so the poll below sees just the search that the return causes.
  const before = (await searches()).length
  await button('Go back').click()
  await expect(button('Open filters (2 active)')).toBeVisible()
  await expect.poll(async () => (await searches()).length).toBe(before + 1)
  expect((await searches()).at(-1)!.body).toMatchObject({
    genders: ['Male', 'Female'],
    min_age: 24,
    max_age: 35,
  })
})
