/*
 * Opens the app and then the site, each at its own address, and checks that both render without
 * trouble other than failed session restores.
 */
import { expect, test, troubles } from '../../kit/fixtures.ts'

test('the app and the site answer on their own hosts', async ({ page, local }) => {
  const wrong = troubles(page)
  await page.goto(local.app)
  await expect(page.locator('#app')).toContainText('Lumora')
  await page.goto(local.site)
  await expect(page.getByRole('heading', { level: 1 })).toBeVisible()
  // A visitor has no session that could be restored.
  expect(wrong.filter(line => !line.includes('/restore-session'))).toEqual([])
})
