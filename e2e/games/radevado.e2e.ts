import type { Page } from '@playwright/test'
import { fly, newBird, STEP } from '#web/games/radevado/bird.ts'
import { lineUp, think } from '#web/games/radevado/bot.ts'
import { layCourse } from '#web/games/radevado/course.ts'
import { expect, type Local, test, troubles } from '../kit/fixtures.ts'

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

/** Opens the game. As soon as a countdown is over, its player flaps at the given times. */
async function open(page: Page, local: Local, query = '') {
  await page.clock.install()
  await page.goto(`${local.site}/games/radevado/${query}`)
}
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
/** Time passes for all alike, in steps: what they tell each other needs a moment to arrive. */
async function passSeconds(pages: Page[], count: number) {
  for (let n = 0; n < 2 * count; n++) await Promise.all(pages.map(page => page.clock.runFor(500)))
}

test('two fly one course: in a room by its code, then in a duel that begins with the second player', async ({
  browser,
  local,
}) => {
  test.slow()
  await local.post('/local/rooms', { codes: ['AB12CD'], seeds: ['same'] })
  const pages = await Promise.all(
    ['ana', 'ben'].map(async nickname => {
      const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
      await local.signIn(context, nickname)
      return context.newPage()
    }),
  )
  const [ana, ben] = pages as [Page, Page]
  const wrong = pages.map(troubles)
  await open(ana, local)
  await ana.getByRole('button', { name: 'CREATE ROOM' }).click()
  await expect(ana.getByRole('button', { name: 'NEED 2+ PLAYERS' })).toBeDisabled()
  await open(ben, local, '?roomcode=ab12cd')
  await expect(ben.getByText('Waiting for the host to start…')).toBeVisible()
  await flyLater(ana, flapsOn('same', 2))
  await ana.getByRole('button', { name: 'START' }).click()
  await Promise.all(pages.map(page => expect(page.locator('#countdown')).toBeVisible()))
  await passSeconds(pages, 14)
  for (const [page, ranks] of [
    [ana, [/YOU[1-9]/, 'Ben0']],
    [ben, [/Ana[1-9]/, 'YOU0']],
  ] as const) {
    await expect(page.getByRole('heading', { name: 'MATCH COMPLETE' })).toBeVisible()
    await expect(page.locator('#resultsBoard li')).toContainText(ranks)
  }

  const match = { players: ['ana', 'ben'], game: 'radevado', match_id: 'sky' }
  await local.post('/local/match', match)
  await open(ana, local, '?match=sky')
  await expect(ana.getByText('Waiting for opponent…')).toBeVisible()
  await open(ben, local, '?match=sky')
  await Promise.all(pages.map(page => expect(page.locator('#countdown')).toBeVisible()))
  await flyLater(ben, flapsOn('sky', 1))
  await passSeconds(pages, 14)
  await expect(ana.getByText('YOU LOSE')).toBeVisible()
  await expect(ben.getByText('YOU WIN!')).toBeVisible()
  await expect(ben.locator('.mp-cover')).toContainText(/You[1-9]/)
  expect(wrong.flat()).toEqual([])
})
