import type { Browser, Page } from '@playwright/test'
import { expect, type Local, test, troubles } from '../kit/fixtures.ts'
import { atRest } from '../kit/page-state.ts'

/** `luck` is their number in the election: the higher one begins. */
async function open(browser: Browser, local: Local, nickname: string, { query = '', luck = 0.5 } = {}) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  await local.signIn(context, nickname)
  const page = await context.newPage()
  await page.clock.install()
  await page.addInitScript(same => {
    Math.random = () => same
  }, luck)
  await page.goto(`${local.site}/games/artillery-duel/${query}`)
  return page
}
const loadCannons = (page: Page) => page.getByRole('button', { name: 'LOAD CANNONS' }).click()
const turn = (page: Page) => page.locator('#turnLabel')
/** Time passes on all pages alike until it is somebody's turn, or the match is over. */
async function until(pages: Page[], isSo: () => Promise<void>) {
  await expect(async () => {
    for (const page of pages) await page.clock.runFor(1000)
    await isSo()
  }).toPass({ intervals: [0] })
}

/** Straight up with the least power, and a little against the wind: it comes down on its own tank. */
async function hitOneself(page: Page) {
  // The camera comes back from the last explosion.
  await atRest(page)
  const field = await page.locator('#room').evaluate(room => {
    const { bottom, width } = room.getBoundingClientRect()
    return { top: bottom - 0.6 * width, unit: width / 1000 }
  })
  const x = 130 * field.unit
  await page.mouse.move(x, field.top + 300 * field.unit)
  await page.mouse.down()
  await page.mouse.move(x, field.top + 290 * field.unit)
  await page.mouse.up()
  for (let n = 0; n < 30; n++) await page.keyboard.press('ArrowLeft')
  await expect(page.locator('#aimReadout')).toHaveText(/^90° {2}· {2}0%$/)
  const [arrow, wind] = [page.locator('#windArrow'), page.locator('#windVal')]
  const lean = (await arrow.textContent()) === '→' ? 'ArrowUp' : 'ArrowDown'
  for (let n = 0; n < 1.9 * Number(await wind.textContent()); n++) await page.keyboard.press(lean)
  await page.keyboard.press('2')
  await page.keyboard.press('Space')
}

test('one plays alone, then against somebody: both see the same battle, also after a reload', async ({
  browser,
  local,
}) => {
  // Two browsers on a busy machine.
  test.slow()
  const alone = await open(browser, local, 'ana')
  await loadCannons(alone)
  await expect(turn(alone)).toHaveText('YOUR SHOT')
  // Time runs out, and what is loaded flies; then the bot has its turn.
  await alone.clock.runFor(22_100)
  await expect(turn(alone)).toHaveText('IN FLIGHT')
  await until([alone], () => expect(turn(alone)).toHaveText('YOUR SHOT', { timeout: 10 }))
  await alone.context().close()

  const { match_id } = await local.post<{ match_id: string }>('/local/match', {
    players: ['ana', 'ben'],
    game: 'artillery',
  })
  const query = `?match=${match_id}`
  const ana = await open(browser, local, 'ana', { query, luck: 0.9 })
  const ben = await open(browser, local, 'ben', { query, luck: 0.1 })
  const wrong = [ana, ben].map(troubles)
  await loadCannons(ana)
  await expect(turn(ana)).toHaveText('WAITING…')
  await loadCannons(ben)
  await expect(turn(ana)).toHaveText('YOUR SHOT')
  await expect(turn(ben)).toHaveText('RIVAL AIMING')

  const health = (page: Page, who: 'own' | 'peer') => page.locator(`.mp-strip-row.${who} .mp-score`)
  await hitOneself(ana)
  await until([ana, ben], () => expect(turn(ben)).toHaveText('YOUR SHOT', { timeout: 10 }))
  const agreed = async () => {
    const left = await health(ana, 'own').textContent()
    await expect(health(ben, 'peer')).toHaveText(left!)
    return Number(left)
  }
  const left = await agreed()
  expect(left).toBeLessThan(60)

  // Ana's page is loaded anew while Ben's shot is on its way.
  await ben.getByRole('button', { name: 'FIRE' }).click()
  await ana.reload()
  await loadCannons(ana)
  await until([ana, ben], () => expect(turn(ana)).toHaveText('YOUR SHOT', { timeout: 10 }))
  expect(await agreed()).toBeLessThanOrEqual(left)
  await hitOneself(ana)
  await until([ana, ben], () => expect(ben.locator('.mp-verdict')).toHaveText('YOU WIN!', { timeout: 10 }))
  await expect(ana.locator('.mp-verdict')).toHaveText('YOU LOSE')
  const figures = (page: Page) => page.locator('.mp-cover .score-figure').allTextContents()
  expect((await figures(ana)).reverse()).toEqual(await figures(ben))
  expect(wrong.flat()).toEqual([])
})
