/*
 * Plays air hockey in real pages with a replaced clock, so that minutes of play pass in moments.
 * One player first loses a match alone; then two signed-in players meet in one match. There only
 * ana's clock is pushed on, since her page does the counting, and what ben's page shows is
 * compared with hers. Cutting ben's connection in between shows that the verdict waits until he is
 * back.
 */
import type { Browser, Page } from '@playwright/test'
import { expect, type Local, test, troubles } from '../kit/fixtures.ts'
import { openMatch } from '../kit/match-pages.ts'
import { drawSeldom } from '../kit/page-time.ts'

/** Every puck is served straight up the table, into the goal of who doesn't stand in its way. */
const STRAIGHT_UP = 0.5

async function open(browser: Browser, local: Local, nickname: string, query = '') {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  await local.signIn(context, nickname)
  const page = await context.newPage()
  // The clock and the fixed random number have to be in place before the page loads, or the game's
  // first timers and draws would escape them.
  await page.clock.install()
  await page.addInitScript(same => {
    Math.random = () => same
  }, STRAIGHT_UP)
  await page.goto(`${local.site}/games/air-hockey/${query}`)
  return page
}
const faceOff = (page: Page) => page.getByRole('button', { name: 'FACE OFF' }).click()

test('one plays alone, then against somebody: the host counts, both see the same result', async ({
  browser,
  local,
}) => {
  // Two browsers on a busy machine.
  test.slow()
  const alone = await open(browser, local, 'ana')
  await expect(alone.getByText('FIRST MATCH — claim the table')).toBeVisible()
  await faceOff(alone)
  await expect(alone.getByText('Drag to move your paddle')).toBeVisible()
  await drawSeldom(alone)
  // Ninety-one seconds of table time run in one call, timer by timer. Pictures are made rare
  // beforehand to keep that affordable.
  await alone.clock.runFor(91_000)
  await alone.getByRole('button', { name: 'LOBBY' }).click()
  await expect(alone.getByText('0 WINS / 1 PLAYED')).toBeVisible()
  await alone.context().close()

  const { match_id } = await openMatch(local, 'ana', 'ben')
  const [ana, ben] = (await Promise.all(
    ['ana', 'ben'].map(nickname => open(browser, local, nickname, `?match=${match_id}`)),
  )) as [Page, Page]
  const wrong = [ana, ben].map(troubles)
  await faceOff(ana)
  await expect(ana.getByRole('button', { name: 'WAITING FOR OPPONENT…' })).toBeDisabled()
  await faceOff(ben)
  await expect(ben.locator('#lobby')).toBeHidden()

  // Ben leaves his goal open.
  await ben.keyboard.down('a')
  const score = (page: Page, who: 'own' | 'peer') => page.locator(`.mp-strip-row.${who} .mp-score`)
  // Each try gives ana's page one more second and then reads the score at once, without waiting.
  // The match has to be caught at exactly 2, so a step long enough for two goals could jump past
  // it and the loop would never pass.
  await expect(async () => {
    await ana.clock.runFor(1000)
    expect(await score(ana, 'own').textContent()).toBe('2')
  }).toPass()
  await expect(score(ben, 'peer')).toHaveText('2')

  // The last goals reach him only when he is back: until then nothing is decided.
  await local.post('/local/connection', { of: 'ben', up: false })
  // The host's own board runs on to 7 while the strip stays at 2: goals that ben has not received
  // are not counted there yet.
  await expect(async () => {
    await ana.clock.runFor(2000)
    expect(await ana.locator('#hostScore').textContent()).toBe('7')
  }).toPass()
  await expect(score(ana, 'own')).toHaveText('2')
  await local.post('/local/connection', { of: 'ben', up: true })
  await expect(ana.locator('.mp-verdict')).toHaveText('YOU WIN!')
  await expect(ben.locator('.mp-verdict')).toHaveText('YOU LOSE')
  const figures = (page: Page) => page.locator('.mp-cover .score-figure').allTextContents()
  // The two pages list the same figures in opposite order, so one list is reversed before they are
  // compared.
  expect((await figures(ana)).reverse()).toEqual(await figures(ben))
  // A request that waits for news fails with the connection.
  expect(wrong.flat().filter(line => !line.includes('socket.io'))).toEqual([])
})
