import type { Locator, Page } from '@playwright/test'
import { collides, flap, fly, newBird, STEP } from '#web/games/radevado/bird.ts'
import { lineUp, think } from '#web/games/radevado/bot.ts'
import { layCourse } from '#web/games/radevado/course.ts'
import { expect, test, troubles } from '../kit/fixtures.ts'
import { holdTime, passUntil } from '../kit/page-time.ts'

/** Milliseconds after the start at which a good player flaps, until so many pipes are behind. */
function flapsOn(seed: string, pipes: number): number[] {
  const course = layCourse(seed)
  const bird = Object.assign(lineUp(3, seed)[2]!, newBird())
  const flaps: number[] = []
  for (let ms = 0; bird.score < pipes; ms += 1000 * STEP) {
    think(bird, course, ms)
    if (bird.flapAt === ms && ms) flaps.push(ms)
    fly(bird, STEP)
  }
  return flaps
}

/** Whether these flaps pass a pipe, also when the page's pictures let each of them count up to two steps later. */
const isSafe = (seed: string, flaps: number[]) =>
  [[0], [1], [2], [0, 1], [1, 0], [1, 2]].every(late => {
    const [course, bird] = [layCourse(seed), newBird()]
    const steps = new Set(flaps.map((at, n) => Math.round(at / 1000 / STEP) + late[n % late.length]!))
    for (let step = 0; !bird.score && !collides(course, bird); step++) {
      if (steps.has(step)) flap(bird, 0)
      fly(bird, STEP)
    }
    return bird.score > 0
  })
const [ROOM, DUEL] = Array.from({ length: 500 }, (_, n) => `sky-${n}`).filter(seed =>
  isSafe(seed, flapsOn(seed, 2)),
) as [string, string]

/** As soon as the countdown is over, the player flaps at the given times. */
async function flyLater(page: Page, flaps: number[]) {
  await page.evaluate(flaps => {
    const countdown = document.getElementById('countdown')!
    const begin = () => {
      if (!countdown.classList.contains('hidden')) return
      watch.disconnect()
      // Half a frame before the picture in which the flap counts.
      for (const at of flaps)
        setTimeout(() => dispatchEvent(new KeyboardEvent('keydown', { key: ' ' })), at + 8)
    }
    const watch = new MutationObserver(begin)
    watch.observe(countdown, { attributeFilter: ['class'] })
  }, flaps)
}
const showsCountdown = (page: Page) => expect(page.locator('#countdown')).toBeVisible()
/** Time passes for all alike, in steps: what they tell each other needs a moment to arrive. */
const playUntil = (pages: Page[], ...ends: Locator[]) =>
  passUntil(
    () => Promise.all(pages.map(page => page.clock.runFor(500))),
    () => Promise.all(ends.map(end => expect(end).toBeVisible({ timeout: 10 }))),
  )

test('two fly one course: in a room by its code, then in a duel that begins with the second player', async ({
  browser,
  local,
}) => {
  test.slow()
  await local.post('/local/rooms', { codes: ['AB12CD'], seeds: [ROOM] })
  const pages = await Promise.all(
    ['ana', 'ben'].map(async nickname => {
      const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
      await local.signIn(context, nickname)
      const page = await context.newPage()
      await page.clock.install()
      return page
    }),
  )
  const open = (page: Page, query = '') => page.goto(`${local.site}/games/radevado/${query}`)
  const [ana, ben] = pages as [Page, Page]
  const wrong = pages.map(troubles)
  await open(ana)
  await ana.getByRole('button', { name: 'CREATE ROOM' }).click()
  await expect(ana.getByRole('button', { name: 'NEED 2+ PLAYERS' })).toBeDisabled()
  await open(ben, '?roomcode=ab12cd')
  await ben.getByRole('dialog', { name: 'Join room AB12CD?' }).getByRole('button', { name: 'Join' }).click()
  await expect(ben.getByText('Waiting for the host to start…')).toBeVisible()
  await Promise.all(pages.map(holdTime))
  await flyLater(ana, flapsOn(ROOM, 2))
  await ana.getByRole('button', { name: 'START' }).click()
  await showsCountdown(ana)
  // Her page tells the others in its next moment.
  await ana.clock.runFor(1)
  await showsCountdown(ben)
  await playUntil(pages, ...pages.map(page => page.getByRole('heading', { name: 'MATCH COMPLETE' })))
  for (const [page, ranks] of [
    [ana, [/YOU[1-9]/, 'Ben0']],
    [ben, [/Ana[1-9]/, 'YOU0']],
  ] as const)
    await expect(page.locator('#resultsBoard li')).toContainText(ranks)

  const match = { players: ['ana', 'ben'], game: 'radevado', match_id: DUEL }
  await local.post('/local/match', match)
  await ana.clock.resume()
  await open(ana, `?match=${DUEL}`)
  await expect(ana.getByText('Waiting for opponent…')).toBeVisible()
  await holdTime(ana)
  // It begins by itself while Ben's page still loads: his time goes on in small steps until he sees the countdown.
  await open(ben, `?match=${DUEL}`)
  await passUntil(
    () => ben.clock.runFor(100),
    () => expect(ben.locator('#countdown')).toBeVisible({ timeout: 100 }),
  )
  await showsCountdown(ana)
  await flyLater(ben, flapsOn(DUEL, 2))
  await playUntil(pages, ana.getByText('YOU LOSE'), ben.getByText('YOU WIN!'))
  await expect(ben.locator('.mp-cover')).toContainText(/You[1-9]/)
  expect(wrong.flat()).toEqual([])
})
