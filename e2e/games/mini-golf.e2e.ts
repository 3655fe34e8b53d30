/*
 * Plays the golf game through real mouse pulls and key presses, first alone and then as a match
 * that is down to its last hole. The page's clock is installed before the page loads, so that the
 * tests can run it ahead while a ball rolls. Waits that depend on the game alternate between a
 * stretch of page time and a short look at the screen.
 */
import type { Page } from '@playwright/test'
import { expect, test, troubles } from '../kit/fixtures.ts'

/** Pulls straight down from anywhere, so that the ball goes straight up. */
async function putt(page: Page, pull: number) {
  await page.mouse.move(100, 200)
  await page.mouse.down()
  await page.mouse.move(100, 200 + pull)
  await page.mouse.up()
}
const start = (page: Page) => page.getByRole('button', { name: 'START' }).click()

test('alone: a hole in one by a pull, the next hole by keys', async ({ page, local }) => {
  const wrong = troubles(page)
  await page.clock.install()
  await page.goto(`${local.site}/games/mini-golf/`)
  await expect(page.getByRole('button', { name: 'Birdie' })).toHaveAttribute('aria-pressed', 'true')
  await page.getByRole('button', { name: 'Solo' }).click()
  await start(page)
  await expect(page.getByText('Drag anywhere to aim — release to putt')).toBeVisible()
  // Three course units are too short for a putt.
  await putt(page, 3)
  // The course is 400 units wide at whatever size it is shown, and the mouse moves in pixels. At a
  // width of 360, one unit is 0.9 pixels and a pull of 59 units is 53.1.
  const unit = await page.evaluate(() => document.getElementById('course')!.clientWidth / 400)
  await putt(page, 59 * unit)
  // One stroke and not two: the short pull before it wasn't counted.
  await expect(page.locator('#holeStrokes')).toHaveText('1')
  // Each try runs half a second of page time, looks for 10 real milliseconds and starts again at
  // once, so the test needn't know how long the ball rolls.
  await expect(async () => {
    await page.clock.runFor(500)
    await expect(page.locator('#banner')).toContainText('ACE!1 stroke', { timeout: 10 })
  }).toPass({ intervals: [0] })
  await page.keyboard.press('Space')
  await page.clock.runFor(100)
  await expect(page.locator('#holeNum')).toHaveText('2')
  await page.keyboard.down('ArrowRight')
  await page.clock.runFor(200)
  await page.keyboard.up('ArrowRight')
  await page.keyboard.press('Space')
  await expect(page.locator('#totalStrokes')).toHaveText('2')
  expect(await page.evaluate(() => [localStorage.golfAces, localStorage.golfBot])).toEqual(['1', 'none'])
  expect(wrong.filter(line => !line.includes('restore-session'))).toEqual([])
})

test('two play the last hole of their match: each sees the other’s ball, both the same result', async ({
  browser,
  local,
}) => {
  // Two browsers on a busy machine.
  test.slow()
  const { match_id } = await local.post<{ match_id: string }>('/local/match', {
    players: ['ana', 'ben'],
    game: 'mini-golf',
  })
  const open = async (nickname: string, each: number) => {
    const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
    await local.signIn(context, nickname)
    const page = await context.newPage()
    await page.clock.install()
    // Their pages were loaded anew after the 17th hole.
    await page.addInitScript(
      ([match, score]) => {
        // Ana's 17 threes give 1700 - 51 - 7 = 1642, Ben's fours 1700 - 68 - 7 = 1625. An init
        // script runs at every load, so the run is stored only where none exists and later
        // progress isn't overwritten.
        const state = { holeScores: Array(17).fill(score), strokes: 7 }
        localStorage.lu_match_run ??= JSON.stringify({ match, score: 1700 - 17 * score - 7, state })
      },
      [match_id, each] as const,
    )
    await page.goto(`${local.site}/games/mini-golf/?match=${match_id}`)
    await expect(page.locator('.mp-strip')).toContainText(/READY|PLAYING/)
    return page
  }
  const [ana, ben] = (await Promise.all([open('ana', 3), open('ben', 4)])) as [Page, Page]
  const wrong = [ana, ben].map(troubles)
  await start(ana)
  await expect(ana.getByRole('button', { name: 'WAITING FOR OPPONENT…' })).toBeDisabled()
  await start(ben)
  for (const page of [ana, ben]) {
    await expect(page.locator('#lobby')).toBeHidden()
    await page.clock.runFor(3000)
  }

  const rival = (page: Page) => page.locator('#peerInfo')
  const giveUp = async (page: Page) => {
    await putt(page, 20)
    await expect(async () => {
      await page.clock.runFor(1000)
      await expect(page.locator('.mp-cover')).toBeVisible({ timeout: 10 })
    }).toPass({ intervals: [0] })
  }
  await giveUp(ana)
  // Ana's 60 are 51 strokes from the first 17 holes and nine on the last. Ben brings 68 along, so
  // he can't get below her, and fewer strokes win.
  await expect(rival(ben)).toHaveText('60 · H18')
  await giveUp(ben)
  await expect(ana.getByText('YOU WIN!')).toBeVisible()
  await expect(ben.getByText('YOU LOSE')).toBeVisible()
  expect(wrong.flat()).toEqual([])
})
