/*
 * A duel between two pages and a game alone with bots are played with the mouse on clocks that the
 * test moves. In the duel Ana shoots until she scores and Ben never shoots, so the winner is known
 * beforehand. Their two minutes are ended one after the other, which shows the waiting screen in
 * between. The game alone follows coins, theme and stars through a purchase, a level and a reload.
 */
import type { Page } from '@playwright/test'
import { expect, test, troubles } from '../kit/fixtures.ts'
import { bothJoined, openDuel } from '../kit/match-pages.ts'

const DUEL_MS = 120_000
const score = (page: Page, who: 'own' | 'peer') => page.locator(`.mp-strip-row.${who} .mp-score`)

/** Shoots all over the sky until the score counts a hit. */
async function hitSomething(page: Page) {
  const { width, height } = page.viewportSize()!
  let n = 0
  // A try is one shot: press below the middle, drag upwards, let go, play on, look at the score.
  // Its last line throws while the score is 0, and toPass shoots again at once.
  await expect(async () => {
    await page.mouse.move(width / 2, 0.8 * height)
    await page.mouse.down()
    // The sideways aim moves by 37 pixels a shot and wraps at 160, so it stays from -80 to 79
    // around the middle: -80, -43, -6, 31, 68, then -55. As 37 and 160 share no factor, no offset
    // comes twice within 160 shots.
    await page.mouse.move(width / 2 + ((n++ * 37) % 160) - 80, 0.55 * height)
    await page.mouse.up()
    // Half a second of the game, however busy the machine is.
    await page.clock.runFor(500)
    await expect(score(page, 'own')).not.toHaveText('0', { timeout: 10 })
  }).toPass({ intervals: [0] })
}

test('two shoot side by side for two minutes: each sees the other aim and score, both the same result', async ({
  browser,
  local,
}) => {
  // Two browsers on a busy machine.
  test.slow()
  const [ana, ben] = await openDuel(browser, local, 'sling-arrow', { query: '&embed=1' })
  await bothJoined(ana, ben)
  const wrong = [ana, ben].map(troubles)
  await ana.getByRole('button', { name: 'START GAME' }).click()
  await expect(ana.getByRole('button', { name: 'WAITING FOR OPPONENT…' })).toBeDisabled()
  await ben.getByRole('button', { name: 'START GAME' }).click()
  await Promise.all([ana, ben].map(page => expect(page.locator('#hTimer')).toHaveText(/^[12]:/)))

  await hitSomething(ana)
  await expect(score(ben, 'peer')).not.toHaveText('0')
  // The own score is that of the whole duel, whatever level it has led to.
  const points = await score(ana, 'own').textContent()

  // The jump goes past the end of the duel, and the 700 ms after it let timers run that were set
  // by the end itself.
  const endDuel = async (page: Page) => {
    await page.clock.fastForward(DUEL_MS)
    await page.clock.runFor(700)
  }
  // Ben's clock has not jumped yet, so Ana has to be seen waiting before his duel is ended, too.
  await endDuel(ana)
  await expect(ana.getByText('Waiting for Ben to finish...')).toBeVisible()
  await endDuel(ben)
  await expect(ana.getByText('YOU WIN!')).toBeVisible()
  await expect(ben.getByText('YOU LOSE')).toBeVisible()
  // The last figure on Ben's cover is Ana's, and has to equal what her own page showed before the
  // end.
  await expect(ben.locator('.mp-cover .score-figure').last()).toHaveText(points!)
  expect(wrong.flat()).toEqual([])
})

test('alone: a theme is bought, three bots that were asked in help through the first level, and its coins and stars stay', async ({
  page,
  local,
}) => {
  const wrong = troubles(page)
  await page.clock.install()
  await page.goto(`${local.site}/games/sling-arrow/?embed=1`)
  await page.getByRole('button', { name: 'Ocean Deep 150 coins' }).click()
  const dialog = page.getByRole('dialog', { name: 'Ocean Deep' })
  await expect(dialog).toContainText('Your coins: 500')
  await dialog.getByRole('button', { name: 'Buy for 150' }).click()
  await expect(page.getByText('🌊 Ocean Deep unlocked!')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Ocean Deep owned' })).toHaveAttribute('aria-pressed', 'true')

  // The slot is added as a human first; the click on its own button makes it a bot.
  for (const slot of [2, 3, 4]) {
    await page.getByRole('button', { name: `+ Slot ${slot}` }).click()
    await page.getByRole('button', { name: `YOU P${slot} Human` }).click()
  }
  await page.getByRole('button', { name: 'START GAME' }).click()
  await page.keyboard.press('Space')
  await expect(page.locator('#hint')).toHaveClass('read')
  await expect(async () => {
    await page.clock.runFor(2000)
    await expect(page.locator('#hLvl')).toHaveText('2', { timeout: 10 })
  }).toPass({ intervals: [0] })
  await page.reload()
  await expect(page.getByRole('radio', { name: 'Level 1, 3 of 3 stars' })).toBeAttached()
  // 500 coins less 150 for the theme leave 350, so 361 asks for at least 11 earned in the level.
  expect(await page.evaluate(() => JSON.parse(localStorage.sling3).coins)).toBeGreaterThanOrEqual(361)
  expect(wrong.filter(line => !line.includes('restore-session'))).toEqual([])
})
