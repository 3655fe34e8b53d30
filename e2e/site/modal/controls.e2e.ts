/*
 * Opens the same menu of actions at two widths: at 1200 pixels it is a menu beside its button, at
 * 390 a dialog. Either way, choosing an action or pressing Escape must close it and put the focus
 * back on the button.
 */
import { barriers } from '../../kit/barriers.ts'
import { expect, test } from '../../kit/fixtures.ts'

test.use({ warm: true })

for (const [place, width] of Object.entries({ desk: 1200, phone: 390 }))
  test(`a menu of actions on a ${place} gives the focus back`, async ({ page, local }) => {
    await page.setViewportSize({ width, height: 800 })
    await page.goto(`${local.site}/local/examples/#controls`)
    expect(await barriers(page, '#controls')).toEqual([])
    const more = page.getByRole('button', { name: 'More' })
    await more.click()
    const menu = page.getByRole(place === 'desk' ? 'menu' : 'dialog', { name: 'Message' })
    await expect(menu).toBeVisible()
    if (place === 'desk') {
      const [button, box] = [(await more.boundingBox())!, (await menu.boundingBox())!]
      // The gap runs from the button's lower edge to the menu's top. Rounding keeps fractions of a
      // pixel from failing it.
      expect(Math.round(box.y - button.y - button.height)).toBe(4)
      await page.keyboard.press('ArrowDown')
      await page.keyboard.press('Enter')
    } else await menu.getByRole('button', { name: 'Reply' }).click()
    await expect(page.locator('output')).toHaveText('Reply')
    await expect(menu).toHaveCount(0)
    await expect(more).toBeFocused()
    await more.press('Enter')
    await expect(menu).toBeVisible()
    await page.keyboard.press('Escape')
    await expect(menu).toHaveCount(0)
    await expect(more).toBeFocused()
  })
