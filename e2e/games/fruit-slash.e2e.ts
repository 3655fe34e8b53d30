/*
 * Slices fruit with real mouse movements while the page's time moves in small steps under the
 * test's control. The solo run uses one fixed random number, cuts once and then lets fruit fall
 * until the game ends. In the duel only ana cuts, and both clocks then jump past the end without
 * drawing, so the result has to come from timers and not from frames.
 */
import type { Browser, Page } from '@playwright/test'
import { expect, type Local, test, troubles } from '../kit/fixtures.ts'
import { holdTime } from '../kit/page-time.ts'

async function open(browser: Browser, local: Local, nickname: string, query = '') {
  // A small picture is drawn sooner.
  const context = await browser.newContext({ viewport: { width: 320, height: 480 } })
  await local.signIn(context, nickname)
  const page = await context.newPage()
  await page.clock.install()
  await page.goto(`${local.site}/games/fruit-slash/${query}`)
  return page
}
/** Begins a run; from then on the page's time moves only with the test. */
async function start(page: Page, name: string) {
  await page.getByRole('button', { name }).click()
  await holdTime(page)
  // Time is already held, so these three seconds are all that passes between the click and the
  // first swipe.
  await page.clock.runFor(3000)
}
/** Swipes across the whole window until something was cut. */
async function slice(page: Page, score: string) {
  // How long a fruit takes to rise into the line of the swipe is not known, so the swipe is
  // repeated, with 60 ms of page time after each, until the score is above 0. The selector is
  // passed in because a solo run and a duel show the score in different places.
  await expect(async () => {
    await page.mouse.move(4, 260)
    await page.mouse.down()
    await page.mouse.move(316, 220)
    await page.mouse.up()
    await page.clock.runFor(60)
    expect(Number(await page.locator(score).textContent())).toBeGreaterThan(0)
  }).toPass({ intervals: [0] })
}

test('one slices alone until three fruit are dropped, then against somebody whose page is hidden', async ({
  browser,
  local,
}) => {
  // Two browsers on a busy machine.
  test.slow()
  const alone = await open(browser, local, 'ana')
  const wrong = [troubles(alone)]
  // Apples only, and all of them up the middle.
  await alone.evaluate(() => {
    // Replaced only after loading, and only in this page: the two pages of the duel keep their own
    // random numbers.
    Math.random = () => 0.5
  })
  await start(alone, 'CLASSIC · 3 LIVES')
  await slice(alone, '#hudScore')
  // Nothing is cut after this point, so the best shown now is still the one the lobby has to show
  // later.
  const best = await alone.locator('#hudBest').textContent()
  await expect(async () => {
    await alone.clock.runFor(1000)
    await expect(alone.getByText('Three fruits hit the floor.')).toBeVisible({ timeout: 10 })
  }).toPass({ intervals: [0] })
  await expect(alone.getByRole('heading', { name: 'NEW BEST!' })).toBeVisible()
  await alone.getByRole('button', { name: 'LOBBY' }).click()
  await expect(alone.getByText(`YOUR BEST — CLASSIC ${best} · RUSH 0`)).toBeVisible()
  await alone.context().close()

  const { match_id } = await local.post<{ match_id: string }>('/local/match', {
    players: ['ana', 'ben'],
    game: 'fruit-slash',
  })
  const [ana, ben] = (await Promise.all(
    ['ana', 'ben'].map(nickname => open(browser, local, nickname, `?match=${match_id}`)),
  )) as [Page, Page]
  wrong.push(troubles(ana), troubles(ben))
  await expect(ana.getByRole('button', { name: 'CLASSIC' })).toBeHidden()
  for (const page of [ana, ben]) await expect(page.locator('.mp-strip')).toContainText('READY')
  await Promise.all([ana, ben].map(page => start(page, 'START 1V1 · 60S')))
  await slice(ana, '.own .mp-score')
  // One swipe can cut more than one fruit, so only a score other than 0 is expected, not a certain
  // number.
  await expect(ben.locator('.peer .mp-score')).not.toHaveText('0')

  // No frames are drawn meanwhile, as in a hidden window: the time runs out all the same.
  for (const page of [ben, ana]) {
    // 62 seconds go past the 60 of the match in one jump. The clock is then set running again,
    // because start() held it and the pages still have to exchange their results.
    await page.clock.fastForward(62_000)
    await page.clock.resume()
  }
  await expect(ana.locator('.mp-verdict')).toHaveText('YOU WIN!')
  await expect(ben.locator('.mp-verdict')).toHaveText('YOU LOSE')
  const figures = (page: Page) => page.locator('.mp-cover .score-figure').allTextContents()
  expect((await figures(ana)).reverse()).toEqual(await figures(ben))
  expect(wrong.flat()).toEqual([])
})
