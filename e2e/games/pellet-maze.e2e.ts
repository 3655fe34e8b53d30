/*
 * Lets two browsers play in one shared maze, where Ana's page is the host and Ben's the guest, and
 * disturbs them with a held message, lost connections, a reload and a hidden page. Ben's keys take
 * their way through Ana's page and return as points, so a growing score on his strip shows that
 * the whole round trip works. Both ends are compared through the score strip and the final
 * figures.
 */
import type { Page } from '@playwright/test'
import { expect, test, troubles } from '../kit/fixtures.ts'
import { openDuel } from '../kit/match-pages.ts'
import { drawSeldom, holdTime, passUntil } from '../kit/page-time.ts'

const score = (page: Page, who: 'own' | 'peer') => page.locator(`.mp-strip-row.${who} .mp-score`)
/**
 * Text that isn't a number gives NaN, for which every comparison is false, so a check that repeats
 * simply tries again.
 */
const number = async (page: Page, who: 'own' | 'peer') => Number(await score(page, who).textContent())

test('two share one maze: each steers, the lost end comes again, both see the same result', async ({
  browser,
  local,
}) => {
  // Two browsers on a busy machine.
  test.slow()
  const [ana, ben] = await openDuel(browser, local, 'pellet-maze', { viewport: { width: 390, height: 844 } })
  const wrong = [ana, ben].map(troubles)
  const both = [ana, ben]
  // Ben is the guest: his keys turn his disc on Ana's page, and come back as points.
  let turns = 0
  await expect(async () => {
    // The counter lives outside the repeated block, so each try presses the next of a, d, w and s.
    // Started anew, it would press the same key every time.
    await ben.keyboard.press('adws'[turns++ % 4]!)
    expect(await number(ben, 'own')).toBeGreaterThan(40)
  }).toPass()
  expect(await number(ana, 'peer')).toBeGreaterThan(40)
  await expect(ana.locator('#hudLives')).toHaveText(/^●+$/)

  // Both stand still now, and the ghosts find them: first all lives but one, then that.
  await Promise.all(both.map(holdTime))
  await Promise.all(both.map(drawSeldom))
  // Counts the marks of both pages together: one on each makes 2 and the wait goes on, one and
  // none makes 1 and it ends.
  const lives = async () =>
    (await Promise.all(both.map(page => page.locator('#hudLives').textContent()))).join('').length
  await passUntil(
    () => Promise.all(both.map(page => page.clock.runFor(250))),
    async () => expect(await lives()).toBeLessThan(2),
  )
  // The end of the round doesn't reach Ben: it is on its way while he has no connection.
  await local.post('/local/relay', { of: 'ana', hold: true })
  // Only Ana's clock runs here, until her page has finished the round and waits for Ben.
  await passUntil(
    () => ana.clock.runFor(1000),
    () => expect(ana.getByText('Waiting for Ben to finish...')).toBeVisible({ timeout: 10 }),
  )
  // The order matters: Ben is cut off before the held message is let go, so it passes while he is
  // away. Released first, it would just reach him.
  await local.post('/local/connection', { of: 'ben', up: false })
  await local.post('/local/relay', { of: 'ana', hold: false })
  await local.post('/local/connection', { of: 'ben', up: true })
  await Promise.all(both.map(page => page.clock.resume()))

  await Promise.all([ana, ben].map(page => expect(page.locator('.mp-verdict')).toBeVisible()))
  const figures = (page: Page) => page.locator('.mp-cover .score-figure').allTextContents()
  // Each page lists its own player first. If Ana sees 120 and 80, Ben must see 80 and 120.
  expect((await figures(ana)).reverse()).toEqual(await figures(ben))
  expect(wrong.flat()).toEqual([])
})

test('the maze goes on when its host loads the page anew or looks at another app, but not without a connection', async ({
  browser,
  local,
}) => {
  // Two browsers on a busy machine.
  test.slow()
  const [ana, ben] = await openDuel(browser, local, 'pellet-maze')
  let turns = 0
  const eatUntil = (points: number) =>
    expect(async () => {
      await ben.keyboard.press('adws'[turns++ % 4]!)
      expect(await number(ben, 'own')).toBeGreaterThan(points)
    }).toPass()
  await eatUntil(20)
  await ana.reload()
  await expect(ana.locator('#lobby')).toBeHidden()
  const before = await number(ben, 'own')
  // More than 20 after the reload means that the points survived and the maze didn't begin again.
  expect(before).toBeGreaterThan(20)

  await ana.evaluate(() => {
    // No callback given to requestAnimationFrame runs any more, as in a tab in the background, so
    // the maze can't depend on drawn frames to go on.
    Object.defineProperty(document, 'hidden', { value: true })
    window.requestAnimationFrame = () => 0
  })
  await eatUntil(before + 40)

  await local.post('/local/connection', { of: 'ana', up: false })
  await expect(ana.getByText('You lost connection — reconnecting…')).toBeVisible()
  const points = await number(ana, 'own')
  // Eight turns with a second of page time each would normally bring points, so an unchanged score
  // shows that the maze stands still.
  for (const key of 'adwsadws') {
    await ana.keyboard.press(key)
    await ana.clock.runFor(1000)
  }
  expect(await number(ana, 'own')).toBe(points)
  await local.post('/local/connection', { of: 'ana', up: true })
  await eatUntil(await number(ben, 'own'))
})
