/*
 * Taps twice on the same spot of an open profile, on Like and on Send Message, to see what the
 * second tap hits. It prints the card names before and after and the number of interactions that
 * reached the server.
 */
import { test } from './fixtures.ts'
test.use({ hasTouch: true, viewport: { width: 390, height: 844 } })
for (const what of ['Like', 'Send Message'])
  test(`double ${what}`, async ({ page, context, local }) => {
    await local.signIn(context, 'ana')
    await page.goto(`${local.app}/#/explorer`)
    await page.getByRole('group', { name: 'Contact' }).waitFor()
    const names = () => page.getByRole('article').evaluateAll(a => a.map(x => x.getAttribute('aria-label')))
    console.log(what, await names())
    await page.getByRole('button', { name: /^View full profile/ }).first().click()
    const b = page.getByRole('dialog').getByRole('button', { name: what })
    await page.waitForTimeout(500)
    // Measured once, so the second tap lands on the same point even if the button has moved or
    // gone.
    const box = (await b.boundingBox())!
    const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
    await page.touchscreen.tap(x, y)
    // Short enough for the profile to be still closing.
    await page.waitForTimeout(120)
    console.log('under', await page.evaluate(([x, y]) => document.elementFromPoint(x!, y!)?.outerHTML.slice(0, 120), [x, y]))
    await page.touchscreen.tap(x, y)
    await page.waitForTimeout(1500)
    console.log(what, await names(), page.url())
    console.log((await local.get<any[]>('/local/log')).filter(e => e.path === '/api/search/interaction').length)
  })
