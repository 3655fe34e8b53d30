/*
 * Hunts ducks that all fly alike, because every random number is the same, so firing at one fixed
 * spot hits sooner or later. In the duel ana scores 100 and ben never fires, which settles who
 * wins; the two clocks are moved separately to show that the hunts need not start or end together.
 * The solo test goes through a one-minute hunt on a phone and then looks at the best score kept
 * for another length.
 */
import type { Page } from '@playwright/test'
import { expect, test, troubles } from '../kit/fixtures.ts'
import { bothJoined, openDuel } from '../kit/match-pages.ts'

/** Mallards only, one like the other: each crosses the middle of the sky from the left. */
const ALIKE = 0.3
const score = (page: Page, who: 'own' | 'peer') => page.locator(`.mp-strip-row.${who} .mp-score`)

/**
 * One shot, 200 ms of flight, one look, and again without a pause. The callers compare the score
 * exactly, so the look has to follow every shot: a second hit before it would make 200, and 100
 * would never be seen.
 */
async function shootUntil(page: Page, shoot: () => Promise<unknown>, hit: () => Promise<unknown>) {
  await expect(async () => {
    await shoot()
    await page.clock.runFor(200)
    await hit()
  }).toPass({ intervals: [0] })
}

test('two hunt for the same time, each sees the other score, and both see the same result', async ({
  browser,
  local,
}) => {
  // Two browsers on a busy machine.
  test.slow()
  const [ana, ben] = await openDuel(browser, local, 'duck-shoot', { luck: ALIKE })
  await bothJoined(ana, ben)
  const wrong = [ana, ben].map(troubles)
  await expect(ana.getByRole('button', { name: '1 BOT' })).toBeHidden()
  await ana.getByRole('button', { name: 'START HUNT' }).click()
  // Plays through the countdown; shots count only after it.
  await ana.clock.runFor(2600)
  await shootUntil(
    ana,
    () => ana.keyboard.press('Space'),
    () => expect(score(ana, 'own')).toHaveText('100', { timeout: 10 }),
  )
  await expect(score(ben, 'peer')).toHaveText('100')

  // Nobody has to start together; who comes later knows what has been shot.
  await ben.getByRole('button', { name: 'START HUNT' }).click()
  // Ana's 100 points were made before ben's hunt began, so they have to be in his list from the
  // start.
  await expect(ben.getByRole('listitem').filter({ hasText: 'OPPONENT' })).toContainText('100')
  await ben.clock.runFor(2600)
  // A page that nobody looks at comes to its end, too.
  await ana.clock.fastForward(90_000)
  // Ana's time is over but ben has hardly begun, so her page may not name a winner yet.
  await expect(ana.getByText('Waiting for Ben to finish...')).toBeVisible()
  // Fast-forwarding jumps ahead and fires each due timer at most once, unlike runFor, which plays
  // every tick. Ben's hunt therefore ends without being drawn, with 0 points against 100.
  await ben.clock.fastForward(90_000)
  await expect(ana.getByText('YOU WIN!')).toBeVisible()
  await expect(ben.getByText('YOU LOSE')).toBeVisible()
  expect(wrong.flat()).toEqual([])
})

test.describe('on a phone', () => {
  test.use({ hasTouch: true, isMobile: true })

  test('one hunts alone for a minute; each length keeps its own best', async ({ page, local }) => {
    const wrong = troubles(page)
    await page.clock.install()
    await page.addInitScript(same => {
      Math.random = () => same
      // Twenty pictures a second are enough for nobody to look at.
      Object.assign(window, {
        // One picture per 50 ms makes 20 a second, about 1240 for the 62 seconds below. The
        // callback still gets the current time as its argument, as from the real function, and
        // since the handles now come from setTimeout, cancelling has to go through clearTimeout.
        requestAnimationFrame: (draw: FrameRequestCallback) => setTimeout(() => draw(performance.now()), 50),
        cancelAnimationFrame: clearTimeout,
      })
    }, ALIKE)
    await page.goto(`${local.site}/games/duck-shoot/`)
    await page.getByRole('button', { name: 'SOLO' }).tap()
    await page.getByRole('button', { name: '1 MINUTE', exact: true }).tap()
    await expect(page.getByText('FIRST HUNT — SET YOUR BEST')).toBeVisible()
    await page.getByRole('button', { name: 'START HUNT' }).tap()
    await page.clock.runFor(2600)
    const { width, height } = page.viewportSize()!
    const own = page.getByRole('listitem').filter({ hasText: 'YOU' })
    // Taps the middle of the window at 30% of its height, where the ducks cross. The row must read
    // exactly YOU100, so one duck and no more.
    await shootUntil(
      page,
      () => page.touchscreen.tap(width / 2, 0.3 * height),
      () => expect(own).toHaveText('YOU100', { timeout: 10 }),
    )
    // Two seconds more than the minute, so the hunt is surely over. No more shots are fired, and
    // the score stays at 100.
    await page.clock.runFor(62_000)
    await expect(page.getByRole('heading', { name: 'NEW BEST!' })).toBeVisible()
    await expect(page.getByText('100 points — your best hunt yet!')).toBeVisible()
    await page.getByRole('button', { name: 'LOBBY' }).tap()
    await expect(page.getByText('PERSONAL BEST · 100 PTS')).toBeVisible()
    // The best of 100 belongs to one minute only: the other length still has to offer a first
    // hunt.
    await page.getByRole('button', { name: '2 MINUTES' }).tap()
    await expect(page.getByText('FIRST HUNT — SET YOUR BEST')).toBeVisible()
    expect(wrong.filter(line => !line.includes('restore-session'))).toEqual([])
  })
})
