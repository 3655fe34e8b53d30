/*
 * Plays one session on a touch screen: ana swipes the explorer's card by key, by four quick
 * touches, by a slanted drag and by a pull down, then logs out, and ben signs in. Its findings are
 * mostly printed or saved as screenshots for a person to read. A request listener fills one shared
 * list, which each stage prints and empties, so the pause before a step decides which requests
 * count under its name.
 */
import { expect, test, troubles } from './fixtures.ts'
test.use({ hasTouch: true })
test('journey', async ({ page, context, local }) => {
  const wrong = troubles(page)
  await local.signIn(context, 'ana')
  await context.addInitScript(() => sessionStorage.setItem('explorer_location_asked', '1'))
  await page.goto(`${local.app}/#/explorer`)
  const card = page.getByRole('article')
  await expect(card).toBeVisible()
  await page.waitForTimeout(1500)
  const asked: string[] = []
  // Attached after the first card has settled, so what the explorer asks for while loading stays
  // out of the list.
  page.on('request', r => /\/api\//.test(r.url()) && asked.push(`${r.method()} ${new URL(r.url()).pathname}`))
  // Emptying in place matters: the listener keeps pushing to this same array.
  const step = (name: string) => { console.log(name, JSON.stringify(asked.splice(0))) }
  await card.press('ArrowLeft'); await page.waitForTimeout(800); step('swipe')
  const second = await card.getAttribute('aria-label')
  // quick touches: the second while the first card still flies; then a slanted swipe must not pull
  const devtools = await context.newCDPSession(page)
  // Without x the list of points is empty, which is how the protocol describes lifted fingers.
  const touch = (type: any, x?: number, y = 400) => devtools.send('Input.dispatchTouchEvent', { type, touchPoints: x === undefined ? [] : [{ x, y }] })
  const names = [second]
  for (let n = 0; n < 4; n++) {
    await touch('touchStart', 195)
    for (const x of [220, 260, 300, 360]) await touch('touchMove', x)
    await touch('touchEnd')
    // No pause here, so the next touch starts while the last card may still be moving. A card that
    // can't be read becomes 'none' and doesn't end the test.
    names.push(await card.getAttribute('aria-label').catch(() => 'none'))
  }
  await page.waitForTimeout(800)
  console.log(names, await card.getAttribute('aria-label')); step('four quick swipes')
  await touch('touchStart', 100, 300)
  // Ends at 208, 399: 108 px to the right and 99 px down, only just more sideways than downward.
  for (let n = 1; n < 10; n++) await touch('touchMove', 100 + 12 * n, 300 + 11 * n)
  await page.waitForTimeout(100)
  await page.screenshot({ path: '/tmp/shots/au-deck1/slanted.png' })
  await touch('touchEnd'); await page.waitForTimeout(800); step('slanted')
  // a pull
  await touch('touchStart', 195, 300)
  for (let n = 1; n < 25; n++) await touch('touchMove', 195, 300 + 12 * n)
  await page.screenshot({ path: '/tmp/shots/au-deck1/pull.png' })
  await touch('touchEnd'); await page.waitForTimeout(1200); step('pull')
  console.log(wrong)
  for (const name of ['Your profile', 'Log out', 'Yes']) await page.getByRole('button', { name }).click()
  await expect(page).toHaveURL(/login/)
  // Drops what logging out asked for, so that ben's step starts from an empty list.
  asked.length = 0
  await page.getByLabel('Email').first().fill('ben@lumora.example')
  await page.locator('input[type=password]').fill('lumora-demo')
  await page.locator('form button[type=submit]').click()
  await page.waitForTimeout(3000)
  step('ben')
  console.log('ben:', page.url(), (await page.locator('body').innerText()).replace(/\n/g, ' | ').slice(0, 400))
  await page.screenshot({ path: '/tmp/shots/au-deck1/ben.png' })
})
