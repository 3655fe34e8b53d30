/*
 * Walks one signed-in visitor through the layers of the profile page and checks that the browser's
 * Back takes away what lies open before it changes the address. Settings is visited before profile
 * on purpose: the last step back needs a page to land on, and that page has to differ from
 * profile.
 */
import { expect, test } from '../../kit/fixtures.ts'

test('the browser’s Back closes what lies open, then leaves the page', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/settings/`)
  await page.goto(`${local.site}/profile/`)
  const photo = page.getByRole('dialog', { name: 'Photo' })
  const open = () =>
    page
      .getByRole('button', { name: /photo 1|open photo|edit photo/i })
      .first()
      .click()
  await open()
  await expect(photo).toBeVisible()
  await page.goBack()
  await expect(photo).toBeHidden()
  expect(page.url()).toBe(`${local.site}/profile/`)

  // The header's menus, too.
  const menu = page.getByRole('button', { name: 'Your menu' })
  await menu.click()
  await expect(menu).toHaveAttribute('aria-expanded', 'true')
  await page.goBack()
  await expect(menu).toHaveAttribute('aria-expanded', 'false')
  expect(page.url()).toBe(`${local.site}/profile/`)

  // Closed by hand, it costs no press of its own.
  await open()
  await page.keyboard.press('Escape')
  await expect(photo).toBeHidden()
  await page.goBack()
  await expect(page).toHaveURL(`${local.site}/settings/`)
})
