/*
 * Two pages duel over rounds whose random part is fixed, so the test knows when each signal comes.
 * Ben taps too early in his first round and does no more. Ana then goes through her rounds on her
 * own clock, and each win has to reach Ben's strip before she goes on. Her fourth win ends the
 * duel on both pages.
 */
import type { Page } from '@playwright/test'
import { expect, test, troubles } from '../kit/fixtures.ts'
import { openDuel } from '../kit/match-pages.ts'

/** Every round is a plain one, whose signal comes after this time. */
const ALIKE = 0.9
/**
 * With 0.9 the signal comes 1200 + 2520 = 3720 ms into the round.
 */
const SIGNAL_MS = 1200 + ALIKE * 2800
const score = (page: Page, who: 'own' | 'peer') => page.locator(`.mp-strip-row.${who} .mp-score`)

async function enterArena(page: Page) {
  for (const name of ['How to Play', 'Setup', 'To the Arena', 'Begin']) {
    await page.getByRole('button', { name, exact: true }).click()
    // After 'Begin' these 400 ms and the 250 below make 650, so the page is 50 ms into its first
    // round.
    await page.clock.runFor(400)
  }
  // The first round begins 600 ms after the last of them.
  await page.clock.runFor(250)
}

test('two phones duel: each sees what the other has won, and the fourth round ends it for both', async ({
  browser,
  local,
}) => {
  // Two browsers on a busy machine.
  test.slow()
  const viewport = { width: 390, height: 700 }
  const [ana, ben] = await openDuel(browser, local, 'tap-duel', { viewport, luck: ALIKE })
  const wrong = [ana, ben].map(troubles)
  for (const page of [ana, ben]) await expect(page.getByText('Waiting for opponent…')).toBeHidden()

  await enterArena(ben)
  await ben.getByRole('button', { name: 'PLAYER 1' }).click()
  await expect(ben.getByText('PLAYER 1 tapped too early')).toBeHidden()
  // The early tap is not announced at once: the text is still hidden before these 500 ms and there
  // after them.
  await ben.clock.runFor(500)
  await expect(ben.getByText('PLAYER 1 tapped too early')).toBeVisible()
  await expect(ben.getByRole('button', { name: 'OPPONENT', exact: true })).toBeDisabled()

  await enterArena(ana)
  for (let won = 1; won <= 4; won++) {
    // The round has already begun, so a full SIGNAL_MS ends shortly after the signal and the key
    // is no early one.
    await ana.clock.runFor(SIGNAL_MS)
    await expect(ana.getByText('DRAW!')).toBeVisible()
    await ana.keyboard.press('Space')
    await expect(score(ben, 'peer')).toHaveText(String(won))
    await ana.clock.runFor(500)
    await expect(ana.getByText('wins the round', { exact: true })).toBeVisible()
    await ana.keyboard.press('Space')
    await ana.clock.runFor(250)
  }
  await expect(ana.getByText('YOU WIN!')).toBeVisible()
  await expect(ben.getByText('YOU LOSE')).toBeVisible()
  expect(wrong.flat()).toEqual([])
})
