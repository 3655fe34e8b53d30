/*
 * Opens the app's play screen for signed-in players and checks what surrounds a game: the reload,
 * the rematch, and a challenge that arrives during a run. The game sits in an iframe, so the app's
 * buttons are looked up on the page and the game's own inside the frame. In the match, scores go
 * straight to the overlay in that frame, and their effect is read on the other player's page.
 */
import type { BrowserContext, Page } from '@playwright/test'
import { expect, type Local, shortenSplash, test } from '../kit/fixtures.ts'
import { openMatch } from '../kit/match-pages.ts'
import { place } from '../kit/page-state.ts'

/**
 * A lookup on the page doesn't reach into iframes, so this finds the app's Rematch and never the
 * game's button of the same name.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const game = (page: Page) => page.frameLocator('iframe')

async function openPhone(context: BrowserContext, local: Local, who: string, screen: string) {
  await shortenSplash(context)
  await local.signIn(context, who)
  const page = await context.newPage()
  await page.goto(`${local.app}/#${screen}`)
  return page
}
/** Plays a match without its game. */
const tell = (page: Page, how: 'update' | 'finish', score: number) =>
  page.frames()[1]!.evaluate(([how, score]) => window.MultiplayerOverlay![how](score), [how, score] as const)

test('↻ gives no second try, buttons stay in their place, and two who both want a rematch play it', async ({
  browser,
  context,
  local,
}) => {
  const { match_id } = await openMatch(local, 'ana', 'ben')
  const other = await browser.newContext({ viewport: { width: 390, height: 844 } })
  const screen = `/play/lines?match=${match_id}`
  const [ana, ben] = await Promise.all([
    openPhone(context, local, 'ana', screen),
    openPhone(other, local, 'ben', screen),
  ])
  // READY shows that both frames have loaded; tell takes the page's second frame as it is and
  // doesn't wait for one.
  for (const page of [ana, ben]) await expect(game(page).getByText('READY')).toBeVisible()

  await tell(ana, 'update', 5)
  await button(ana, 'Reload game').click()
  await expect(game(ana).getByText('Waiting for Ben to finish...')).toBeVisible()
  await expect(game(ben).locator('.mp-strip-row.peer')).toContainText('FINISHED — 5')

  await tell(ben, 'finish', 9)
  // The app's result follows soon: both look at the game's own at once.
  const rematch = (page: Page) => game(page).getByRole('button', { name: 'Rematch' })
  // Ana's box is measured while the game's own button is still there: once the app's result has
  // replaced it, nothing is left to compare with.
  const [first] = await Promise.all([rematch(ana).boundingBox(), rematch(ben).click()])
  await expect.poll(() => place(ben)).toBe('#/games')

  await expect(ana.getByRole('heading', { name: 'You lost' })).toBeVisible()
  const after = (await button(ana, 'Rematch').boundingBox())!
  expect(Math.abs(after.y - first!.y)).toBeLessThan(4)
  // Longer than a result takes to come.
  await expect(ben.getByRole('heading', { name: 'You won!' })).toBeHidden()
  expect(place(ben)).toBe('#/games')

  await button(ana, 'Rematch').click()
  await expect.poll(() => place(ana)).toMatch(/^#\/play\/lines\?match=/)
  await expect.poll(() => place(ben)).toBe(place(ana))
  expect(place(ana)).not.toContain(match_id)
  await other.close()
})

test('a challenge waits until the run is over', async ({ context, local }) => {
  const ana = await openPhone(context, local, 'ana', '/play/lines')
  await game(ana).getByRole('button', { name: 'START' }).click()
  await expect(game(ana).locator('#countdown')).toBeHidden()
  const payload = { id: 900, from: 'Cleo', game: 'snake' }
  await local.post('/local/emit', { to: 'ana', event: 'game_invite', payload })
  const banner = ana.getByText('Cleo challenged you')
  // A hidden banner proves something only while the run is on, so that is checked first.
  await expect(game(ana).locator('#hostLines')).toBeVisible()
  await expect(banner).toBeHidden()
  await ana.frames()[1]!.evaluate(() => {
    for (let n = 0; n < 14; n++) dispatchEvent(new KeyboardEvent('keydown', { key: ' ' }))
  })
  await expect(game(ana).getByText('GAME OVER')).toBeVisible()
  await expect(banner).toBeVisible()
})
