/*
 * Opens the example windows for profile, liking and messaging at three phone sizes and saves a
 * screenshot of each.
 */
import { test } from './fixtures.ts'
test('look', async ({ page, context, local }) => {
  test.setTimeout(240000)
  await local.signIn(context, 'ana')
  for (const [w, h] of [[320, 568], [360, 740], [390, 844]] as const) {
    await page.setViewportSize({ width: w, height: h })
    for (const [subject, ...names] of [['modals', 'Profile'], ['gates', 'Liking', 'Messaging']] as const) {
    await page.goto(`${local.site}/local/examples/#${subject}`)
    for (const name of names) {
      await page.getByRole('button', { name, exact: true }).click()
      await page.locator('.lu-modal:not([hidden])').waitFor()
      await page.waitForTimeout(500)
      await page.screenshot({ path: `/tmp/shots-audit6/s-${w}-${name.replace(/\W+/g, '_')}.png` })
      // Otherwise the next wait for an open window could be met by this one, and its backdrop
      // could catch the click.
      await page.keyboard.press('Escape')
    }
    }
  }
})
