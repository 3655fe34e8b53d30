/*
 * A duel on two phones and a round on one phone are played without knowing beforehand who gets
 * which role: the test reads it from the screens and acts on it. In the duel one player seeks a
 * place and the other hides it, and the roles change after the first round. The place is taken
 * from the hiding player's page, so the test can make the seeker right or wrong at will. On the
 * single phone spy and place are gathered from the cards and decide the votes and the last guess.
 */
import type { Page } from '@playwright/test'
import { expect, test, troubles } from '../kit/fixtures.ts'

test.use({ hasTouch: true, isMobile: true })

/**
 * Answers at once without waiting, so one of the two screens must already be visible when it is
 * called.
 */
const seeks = (page: Page) => page.locator('#seekerScreen').isVisible()
const tapButton = (page: Page, name: string) => page.getByRole('button', { name }).tap()

/** Asks one question, hears its answer and names a place, the right one or another. */
async function playRound(seeker: Page, insider: Page, finds: boolean) {
  // Read from the page of the one who hides, as the seeker's page has to do without it.
  const place = (await insider.locator('#insiderLocEmoji .unseen').textContent())!
  await seeker.locator('#qTray button').first().tap()
  await insider.locator('[data-answer="sortof"]').tap()
  // The answer has to arrive on the seeker's page before the guess begins.
  await expect(seeker.locator('#qaLog li')).toHaveCount(1)
  await seeker.locator('#guessEarlyBtn').tap()
  const cells = seeker.locator('#locGrid button')
  await cells
    .filter({ [finds ? 'hasText' : 'hasNotText']: place })
    .first()
    .tap()
  // The same button as before: the first tap leads to the places, this one hands in the chosen
  // one.
  await seeker.locator('#guessEarlyBtn').tap()
}

test('two people in two languages find each other out; lost messages and a reload change nothing', async ({
  page: ana,
  browser,
  local,
}) => {
  // Two browsers on a busy machine.
  test.slow()
  const { match_id } = await local.post<{ match_id: string }>('/local/match', {
    players: ['ana', 'ben'],
    game: 'zereviz',
  })
  const bens = await browser.newContext({ hasTouch: true, isMobile: true })
  const ben = await bens.newPage()
  const wrong = [troubles(ana), troubles(ben)]
  await local.signIn(ana.context(), 'ana')
  await local.signIn(bens, 'ben')
  // Runs before the page's own scripts on every load, so the language also holds after the reload.
  await ben.addInitScript(() => localStorage.setItem('zerevizLang', 'vi'))
  // The losses are ordered before either page opens, so that even the first messages can be hit.
  await local.post('/local/relay', { of: 'ana', lose: 'hello' })
  await local.post('/local/relay', { of: 'ben', lose: 'round_reveal' })
  for (const page of [ana, ben]) await page.goto(`${local.site}/games/zereviz/?match=${match_id}`)

  for (const round of [1, 2]) {
    // Waits until Ana has exactly one role, because the next line looks just once.
    await expect(ana.locator('#seekerScreen, #insiderScreen').filter({ visible: true })).toHaveCount(1)
    const [seeker, insider] = (await seeks(ana)) ? [ana, ben] : [ben, ana]
    await expect(seeker.locator('#seekerScreen')).toBeVisible()
    await expect(insider.locator('#insiderScreen')).toBeVisible()
    // Ana always wins: she finds Ben, and he doesn't find her.
    await playRound(seeker, insider, seeker === ana)
    await expect(ana.getByText(`Round ${round} — You won!`)).toBeVisible()
    await expect(ben.getByText(`Vòng ${round} — Bạn thua`)).toBeVisible()
    if (round === 2) break
    // The reload falls between the rounds, and Ben must find the result of round 1 again, not a
    // new game.
    await ben.reload()
    await expect(ben.getByText('Vòng 1 — Bạn thua')).toBeVisible()
    // Who hid has to wait for the other, who hides next.
    await insider.locator('#roundContinueBtn').tap()
    await expect(insider.locator('#roundContinueBtn')).toBeDisabled()
    await seeker.locator('#roundContinueBtn').tap()
  }
  await tapButton(ana, 'See Result')
  await tapButton(ben, 'Xem kết quả')
  await expect(ana.getByText('YOU WIN!', { exact: true })).toBeVisible()
  await expect(ben.getByText('YOU LOSE')).toBeVisible()
  await expect(ana.locator('.mp-cover')).toContainText('You: 2  vs  Ben: 0')
  expect(wrong.flat()).toEqual([])
  // This context was opened by hand, so it is closed by hand; Ana's belongs to the page fixture.
  await bens.close()
})

test('one phone goes round: everybody reads a card, and the spy is caught', async ({ page, local }) => {
  const wrong = troubles(page)
  await page.goto(`${local.site}/games/zereviz/`)
  await tapButton(page, 'Pass & Play')
  await tapButton(page, 'Deal Roles')
  await expect(page.getByText('Need at least 3 players with names!')).toBeVisible()
  await tapButton(page, 'OK')
  const names = ['Kim', 'Lou', 'Max']
  for (const [n, name] of names.entries()) await page.getByLabel(`Agent ${n + 1} name`).fill(name)
  await tapButton(page, 'Deal Roles')

  let spy = ''
  let place = ''
  for (const name of names) {
    await expect(page.getByRole('heading', { name: name.toUpperCase() })).toBeVisible()
    await tapButton(page, 'Tap to open')
    const card = page.locator('#openCard')
    // The heading checked above and the opened card belong to one player. Whoever isn't the spy
    // has the place on the card, so it is set twice to the same name.
    if (await card.getByText('YOU ARE THE SPY').isVisible()) spy = name
    else place = (await card.locator('h3').textContent())!
    await tapButton(page, 'I memorized it')
  }
  await tapButton(page, 'Let’s go')
  // Up to ten seconds may have gone by since the start: 5:50 still passes, 5:49 does not.
  await expect(page.getByRole('timer')).toHaveText(/6:00|5:5\d/)
  await tapButton(page, 'CALL THE VOTE')
  for (const [n, name] of names.entries()) {
    await expect(page.getByText(`${name} is voting ${n + 1}/3`)).toBeVisible()
    // The spy can't be made to accuse himself here, so he names the first of the others. If Kim is
    // the spy, Kim names Lou while Lou and Max name Kim: two votes of three, the number expected
    // at the end.
    const accused = name === spy ? names.find(other => other !== spy)! : spy
    await tapButton(page, accused)
    await tapButton(page, 'Submit vote')
  }
  // A spy who is caught may still name the place; the test knows it from the other cards, so the
  // spy wins after all.
  await page.locator('#locGuessGrid').getByRole('button', { name: place }).tap()
  await tapButton(page, '▶ GUESS')
  await expect(page.getByRole('heading', { name: 'SPY WINS!' })).toBeVisible()
  await expect(page.getByText('Was caught but guessed location correctly ✓')).toBeVisible()
  await expect(page.locator('#voteBreakdown')).toContainText(`${spy} (spy)2`)
  expect(wrong.filter(line => !line.includes('restore-session'))).toEqual([])
})
