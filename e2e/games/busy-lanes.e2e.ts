/*
 * Sends chickens across a road while the test decides when time passes. In the duel each page has
 * its own held clock, so one player can stand still while the other hops, is hit and leaves.
 * Scores are steered by the number of hops: three reach the last lane of grass, the fourth the
 * first lane of cars. The solo test replaces the random numbers instead, which puts cars in the
 * very first lane.
 */
import type { Page } from '@playwright/test'
import { expect, test, troubles } from '../kit/fixtures.ts'
import { bothJoined, openDuel } from '../kit/match-pages.ts'
import { holdTime, passUntil } from '../kit/page-time.ts'

async function countDown(page: Page) {
  await expect(page.locator('#countdown')).toBeVisible()
  // The callers hold the page's time, so the countdown ends only because these 2.6 seconds are
  // played through.
  await page.clock.runFor(2600)
}
/** Hops ahead, and waits for each landing. */
async function hop(page: Page, times: number) {
  for (let n = 0; n < times; n++) {
    await page.keyboard.press('ArrowUp')
    // Without this quarter of a second the held page would never finish the hop, and the next key
    // would come in mid-air.
    await page.clock.runFor(250)
  }
}
/** A chicken that stays on a road is hit sooner or later. */
async function waitForCar(page: Page, end: string) {
  // What marks the end differs: a solo run shows another element than a duel, and a duel another
  // one when the opponent is still playing. The check gives up after 10 ms, so a miss costs hardly
  // any real time before the next second is played.
  await passUntil(
    () => page.clock.runFor(1000),
    () => expect(page.locator(end)).toBeVisible({ timeout: 10 }),
  )
}

test('two cross one road; who is left plays on when the other one is hit and goes', async ({
  browser,
  local,
}) => {
  // Two browsers on a busy machine.
  test.slow()
  // The id names the road: three lanes of grass, then cars.
  const [ana, ben] = await openDuel(browser, local, 'busy-lanes', { match_id: 'a6' })
  await bothJoined(ana, ben)
  // Time is held only after both have joined; from here on each page moves only when its own clock
  // is told to.
  await Promise.all([ana, ben].map(holdTime))
  const wrong = troubles(ana)
  await ana.getByRole('button', { name: 'START RUN' }).click()
  await expect(ana.getByRole('button', { name: 'WAITING FOR OPPONENT TO START…' })).toBeDisabled()
  await ben.getByRole('button', { name: 'START RUN' }).click()
  await Promise.all([ana, ben].map(countDown))

  // Three hops end on the last lane of grass, where ana can wait unharmed through all of ben's
  // run.
  await hop(ana, 3)
  await expect(ben.locator('.mp-strip-row.peer')).toContainText('3')
  // The strip has shown the 3 while ben's time stood still; the scoreboard is looked at after a
  // second of his time.
  await ben.clock.runFor(1000)
  await expect(ben.locator('#scoreboard')).toContainText('OPPONENT3')

  await hop(ben, 4)
  await waitForCar(ben, '.mp-end')
  await expect(ana.getByText('Ben finished with 4 — beat it to win!')).toBeVisible()
  await ben.getByRole('button', { name: 'Leave Game' }).click()
  await expect(ana.getByText('Opponent left the match')).toBeVisible()
  // One more hop makes 3 + 1 = 4, the same as ben's finished run, so being hit now must give a tie
  // and not a win or a loss.
  await hop(ana, 1)
  await expect(ana.locator('.mp-strip-row.own')).toContainText('4')
  await waitForCar(ana, '.mp-result')
  await expect(ana.getByText('TIE!')).toBeVisible()
  expect(wrong).toEqual([])
})

test.describe('on a phone', () => {
  test.use({ hasTouch: true, isMobile: true })

  test('one plays alone by touch; the farthest run is kept', async ({ page, local }) => {
    const wrong = troubles(page)
    await page.clock.install()
    await page.goto(`${local.site}/games/busy-lanes/`)
    await page.getByRole('button', { name: 'SOLO' }).tap()
    await expect(page.getByText('FIRST RUN — SET YOUR BEST')).toBeVisible()
    await holdTime(page)
    // The first lane is one of cars.
    await page.evaluate(() => {
      let n = 0
      // Gives 0, 0.618, 0.236, 0.854 and so on: spread out, but the same in every run. It is set
      // before the start button is tapped, so the new run draws from it.
      Math.random = () => (n++ * 0.618) % 1
    })
    await page.getByRole('button', { name: 'START RUN' }).tap()
    await countDown(page)
    await page.getByRole('button', { name: 'Forward' }).tap()
    await waitForCar(page, '#gameOver')
    await expect(page.getByRole('heading', { name: 'NEW BEST!' })).toBeVisible()
    await expect(page.getByText('1 lane crossed — your farthest run yet!')).toBeVisible()
    await page.getByRole('button', { name: 'LOBBY' }).tap()
    await expect(page.getByText('PERSONAL BEST · 1 LANES')).toBeVisible()
    // Nobody is signed in here, so messages about restoring a session are left out of the count.
    expect(wrong.filter(line => !line.includes('restore-session'))).toEqual([])
  })
})
