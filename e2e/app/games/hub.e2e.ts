/*
 * Drives the games hub with one player, then with two. The first test follows the number of
 * waiting challenges through decline, undo and play, then sends a challenge to somebody from the
 * leaderboard. The second opens a separate browser context for Ben, lets him join Ana's room by
 * code, and checks what a reload does before and after the start. Buttons of the app are looked up
 * on the page, those of a running game inside its iframe.
 */
import type { BrowserContext, Page } from '@playwright/test'
import { barriers } from '../../kit/barriers.ts'
import { expect, type Local, shortenSplash, test, troubles } from '../../kit/fixtures.ts'
import { isConnected, place } from '../../kit/page-state.ts'

/**
 * A string has to be the whole name, so "Play" does not also hit "Play with a group". Names that
 * go on after a title are given as patterns.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: typeof name === 'string' })
const tab = (page: Page, name: string) => page.getByRole('tab', { name })
/**
 * Locators on the page do not reach into an iframe, so whatever the game itself draws is looked up
 * through this one.
 */
const game = (page: Page) => page.frameLocator('iframe')

/**
 * Signs in on the context before its page exists, so the app already finds the user when it first
 * loads.
 */
async function open(context: BrowserContext, local: Local, who: string) {
  await local.signIn(context, who)
  const page = await context.newPage()
  await page.goto(`${local.app}/#/games`)
  await isConnected(page)
  return page
}

test('challenges are declined, taken back and played; a player of the board is challenged', async ({
  context,
  local,
}) => {
  const page = await open(context, local, 'ana')
  const wrong = troubles(page)
  const waiting = page.getByRole('heading', { name: '2 challenges waiting' })
  await expect(waiting).toBeVisible()
  await button(page, 'Decline').first().click()
  // The heading tells the count: of two challenges one is declined, which leaves the singular
  // form. Undo has to bring back the heading with 2.
  await expect(page.getByRole('heading', { name: 'You have a challenge!' })).toBeVisible()
  await button(page, /^Undo/).click()
  await expect(waiting).toBeVisible()

  // Cleo has no window open: she plays along all the same.
  const cleo = page.getByRole('listitem').filter({ hasText: 'Cleo' })
  await cleo.getByRole('button', { name: 'Play' }).click()
  await expect.poll(() => place(page)).toMatch(/^#\/play\/lines\?match=\d+$/)
  await expect(game(page).getByText('READY')).toBeVisible()
  await button(page, 'Back to Games').click()
  await button(page, 'Leave').click()
  // Cleo's challenge was used up by playing, so leaving the match returns to one waiting
  // challenge, not two.
  await expect(page.getByRole('heading', { name: 'You have a challenge!' })).toBeVisible()

  // From here on, nobody takes a challenge up and leads away into a game.
  await local.patch('/local/messages', { answers: false })
  await tab(page, 'Leaderboard').click()
  // Takes the first place on the podium whose button can be pressed, whoever holds it.
  await page.locator('.podium').getByRole('button', { disabled: false }).first().click()
  const player = page.getByRole('dialog', { name: 'Player profile' })
  await expect(player.getByText('Open to all')).toBeVisible()
  expect(await barriers(page, '[role=dialog]')).toEqual([])
  await player.getByRole('button', { name: /^Challenge / }).click()
  const flow = page.getByRole('dialog', { name: 'Pick a game' })
  await flow.getByRole('button', { name: /^Duvove Dodivo/ }).click()
  await expect(page.getByText(/^Challenge sent to /)).toBeVisible()
  await button(page, 'Done — Back to Games').click()
  await tab(page, 'Play').click()
  await expect(page.getByRole('heading', { name: 'Active games 2' })).toBeVisible()
  expect(wrong).toEqual([])
})

test('a group meets in a room by its code', async ({ browser, context, local }) => {
  // A context has its own cookies and storage, so Ben can be signed in beside Ana.
  const other = await browser.newContext({ viewport: { width: 390, height: 844 } })
  await shortenSplash(other)
  // Fixes the code of the coming room, so it has to happen before Ana creates one.
  await local.post('/local/rooms', { codes: ['ABC123'] })
  const [ana, ben] = await Promise.all([open(context, local, 'ana'), open(other, local, 'ben')])
  for (const page of [ana, ben]) await button(page, /^Play with a group/).click()

  await ana
    .getByRole('group', { name: 'Choose a game' })
    .getByRole('button', { name: /^Radevado/ })
    .click()
  await button(ana, 'Create room').click()
  await expect(ana.getByText('ABC123')).toBeVisible()
  expect(await barriers(ana, '[role=dialog]')).toEqual([])

  await tab(ben, 'Join with a code').click()
  const code = ben.getByLabel('Room code')
  await code.fill('xyz-9')
  await button(ben, 'Join room').click()
  await expect(ben.getByText('No room has this code')).toBeVisible()
  // Lower case and a hyphen still lead to room ABC123. The wrong code before shows that the field
  // does not accept just anything.
  await code.fill('abc-123')
  await button(ben, 'Join room').click()
  await expect.poll(() => place(ben)).toBe('#/play/radevado')
  await button(ana, 'Open the room').click()
  // Ana's name in both frames shows that they share a room; Ben's frame could not know it
  // otherwise.
  for (const page of [ana, ben]) await expect(game(page).getByText('Ana')).toBeVisible()

  // Until it plays, the room stays with them; then nobody gets a second run by starting the app anew.
  await ben.reload()
  await expect(game(ben).getByText('Ana')).toBeVisible()
  await game(ana).getByRole('button', { name: 'START' }).click()
  // Waits until the start has reached Ben. A reload before that would still count as waiting in
  // the room, and he would come back into it.
  await expect(game(ben).locator('#countdown')).toBeVisible()
  await ben.reload()
  // The same reload now ends at the game's own start, outside the room.
  await expect(game(ben).getByRole('button', { name: 'CREATE ROOM' })).toBeVisible()
  await other.close()
})
