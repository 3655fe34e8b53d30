import { test } from './fixtures.ts'
test('look', async ({ page, context, local }) => {
  test.setTimeout(240000)
  await local.signIn(context, 'ana')
  for (const [w, h] of [[740, 360], [320, 568]] as const) {
    await page.setViewportSize({ width: w, height: h })
    await page.goto(`${local.site}/local/examples/#modals`)
    const names = await page.locator(`#modals > div > button`).allTextContents()
    for (const name of names) {
      await page.getByRole('button', { name, exact: true }).click()
      const layer = page.locator('.lu-modal:not([hidden])')
      await layer.waitFor()
      await page.waitForTimeout(500)
      const cut = await layer.evaluate(open => {
        const card = open.querySelector('.card')!.getBoundingClientRect()
        return [...open.querySelectorAll('.foot button, .cross')].filter(b => { const r = b.getBoundingClientRect(); return r.bottom > card.bottom + 1 || r.right > card.right + 1 || r.top < card.top }).map(b => b.textContent)
      })
      const content = await layer.evaluate(open => (open.querySelector('.content') as HTMLElement).clientHeight)
      console.log(w, name, 'cut:', cut, 'content', content)
      await page.screenshot({ path: `/tmp/shots-audit6/s-${w}-${name.replace(/\W+/g, '_')}.png` })
      await page.keyboard.press('Escape')
    }
  }
})
