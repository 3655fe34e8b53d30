import type { Page } from '@playwright/test'
import { expect, test, troubles } from '../kit/fixtures.ts'
import { openDuel } from '../kit/match-pages.ts'

const score = (page: Page, who: 'own' | 'peer') => page.locator(`.mp-strip-row.${who} .mp-score`)
const number = async (page: Page, who: 'own' | 'peer') => Number(await score(page, who).textContent())

test('two share one maze: each steers, the lost end comes again, both see the same result', async ({
  browser,
  local,
}) => {
  // Two browsers on a busy machine.
  test.slow()
  const [ana, ben] = await openDuel(browser, local, 'pellet-maze', { viewport: { width: 390, height: 844 } })
  const wrong = [ana, ben].map(troubles)
  await Promise.all([ana, ben].map(page => expect(page.getByText('READY!')).toBeVisible()))
  await Promise.all([ana, ben].map(page => expect(page.getByText('READY!')).toBeHidden()))

  // Ben is the guest: his key turns his disc on Ana's page, and comes back as points.
  await ben.keyboard.press('a')
  await expect.poll(() => number(ben, 'own')).toBeGreaterThan(40)
  expect(await number(ana, 'peer')).toBeGreaterThan(40)
  await expect(ana.locator('#hudLives')).toHaveText(/^●+$/)

  // Both stand still now, and the ghosts find them. The end of the round doesn't reach Ben at first.
  await ben.clock.pauseAt((await ben.evaluate(() => Date.now())) + 1000)
  await local.post('/local/connection', { of: 'ben', up: false })
  await expect(async () => {
    await ana.clock.runFor(5000)
    await expect(ana.getByText('Waiting for Ben to finish...')).toBeVisible({ timeout: 100 })
  }).toPass()
  await ben.clock.resume()
  await local.post('/local/connection', { of: 'ben', up: true })

  await Promise.all([ana, ben].map(page => expect(page.locator('.mp-verdict')).toBeVisible()))
  const figures = (page: Page) => page.locator('.mp-cover .score-figure').allTextContents()
  expect((await figures(ana)).reverse()).toEqual(await figures(ben))
  expect(wrong.flat()).toEqual([])
})
