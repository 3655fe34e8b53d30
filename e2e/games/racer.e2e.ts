/*
 * A race of two and a run alone are played on page clocks that the test moves by hand, so a minute
 * of racing takes far less than a minute. The pages load and connect first, then holdTime is
 * called, and from there runFor plays short stretches frame by frame while fastForward jumps to
 * the end. After the jump the clock has to be resumed, or what follows the finish would stand
 * still.
 */
import type { Browser, Page } from '@playwright/test'
import { expect, type Local, test, troubles } from '../kit/fixtures.ts'
import { holdTime } from '../kit/page-time.ts'

/**
 * The countdown has to be on the screen before time moves, or the 3020 ms would be spent before
 * the race was started.
 */
const countDown = async (page: Page) => {
  await expect(page.locator('#countdown')).toBeVisible()
  await page.clock.runFor(3020)
}
const openAs = async (browser: Browser, local: Local, nickname: string, query: string) => {
  // A small picture is drawn sooner.
  const context = await browser.newContext({ viewport: { width: 320, height: 480 } })
  await local.signIn(context, nickname)
  const page = await context.newPage()
  // Installed before the page loads, so that its scripts find the test's clock from their first
  // timer on.
  await page.clock.install()
  await page.goto(`${local.site}/games/racer/?${query}`)
  await expect(page.locator('.mp-strip')).toContainText('READY')
  await holdTime(page)
  return page
}

test('two race one road; who stays on it is ahead and wins', async ({ browser, local }) => {
  // Two browsers on a busy machine.
  test.slow()
  const match_id = 'neon-1'
  await local.post('/local/match', { players: ['ana', 'ben'], game: 'racer', match_id })
  const open = (nickname: string) => openAs(browser, local, nickname, `match=${match_id}`)
  const both = (await Promise.all(['ana', 'ben'].map(open))) as [Page, Page]
  const [ana, ben] = both
  const wrong = both.map(troubles)
  await expect(ana.getByText('Most distance in 60 seconds wins.')).toBeVisible()
  await expect(ana.getByRole('button', { name: 'ENDLESS · 3 LIVES' })).toBeHidden()
  await ana.getByRole('button', { name: 'SPRINT · 60 SECONDS' }).click()
  await expect(ana.getByRole('button', { name: 'WAITING FOR OPPONENT…' })).toBeDisabled()
  await ben.getByRole('button', { name: 'SPRINT · 60 SECONDS' }).click()
  await Promise.all(both.map(countDown))

  // Ben leaves the road.
  await ben.keyboard.down('ArrowLeft')
  // Six steps of one second on both pages together keep them at most a second apart; one run of
  // 6000 ms each could leave one page far behind the other.
  for (let second = 0; second < 6; second++) await Promise.all(both.map(page => page.clock.runFor(1000)))
  await expect(ben.locator('#rivalChip')).toHaveText(/^RIVAL ▲ \d+ meters$/)
  await expect(ana.locator('#rivalChip')).toHaveText(/^RIVAL ▼ \d+ meters$/)

  // The rest of the minute at once.
  for (const page of both) {
    // 6 s are already driven, and 55 more make 61, just past the 60 of the sprint.
    await page.clock.fastForward(55_000)
    await page.clock.resume()
  }
  await expect(ana.locator('.mp-verdict')).toHaveText('YOU WIN!')
  await expect(ben.locator('.mp-verdict')).toHaveText('YOU LOSE')
  expect(wrong.flat()).toEqual([])
})

test.describe('on a phone', () => {
  test.use({ hasTouch: true, isMobile: true })

  test('one races alone by touch; the best run is kept', async ({ page, local }) => {
    const wrong = troubles(page)
    await page.clock.install()
    await page.goto(`${local.site}/games/racer/`)
    await expect(page.getByText('PERSONAL BEST · SPRINT — · ENDLESS —')).toBeVisible()
    await holdTime(page)
    await page.getByRole('button', { name: 'SPRINT · 60 SECONDS' }).tap()
    await countDown(page)
    await page.clock.runFor(3000)
    // Reads the text once without waiting, which is enough as long as the page's time is held.
    const speed = async () => Number(await page.locator('#speedVal').textContent())
    expect(await speed()).toBeGreaterThan(100)

    // The first finger steers off the road, where the car slows down; the second boosts.
    const devtools = await page.context().newCDPSession(page)
    // Playwright's touchscreen can only tap, so held fingers go through a devtools session, which
    // ties this test to Chromium. Each number is the x of a finger and its index the id: (20, 200)
    // keeps finger 0 at the left edge and adds finger 1. Without numbers the list is empty and the
    // touch ends.
    const touch = (...fingers: number[]) =>
      devtools.send('Input.dispatchTouchEvent', {
        type: fingers.length ? 'touchStart' : 'touchEnd',
        touchPoints: fingers.map((x, id) => ({ x, y: 400, id })),
      })
    await touch(20)
    await page.clock.runFor(2500)
    expect(await speed()).toBe(98)
    await touch(20, 200)
    await page.clock.runFor(500)
    // Half a second of boosting uses up a part of the bar: a scale of 0.75 passes, 0.9 does not.
    await expect(page.locator('#nitroFill')).toHaveCSS('scale', /^0\.[78]\d* 1$/)
    await touch()

    await page.clock.fastForward(60_000)
    await page.clock.resume()
    await expect(page.getByRole('heading', { name: 'NEW RECORD!' })).toBeVisible()
    const score = await page.locator('#finalDist').textContent()
    await page.getByRole('button', { name: 'LOBBY' }).tap()
    await expect(page.getByText(`PERSONAL BEST · SPRINT ${score} · ENDLESS —`)).toBeVisible()
    expect(wrong.filter(line => !line.includes('restore-session'))).toEqual([])
  })
})
