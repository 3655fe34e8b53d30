/*
 * Takes two players from the lobby of one game into a match and out of it again. The first test
 * pairs them by search, tries the app's controls around the game's iframe, lets Ben leave and
 * follows Ana's rematch into a new match. The second starts from a challenge and cuts Ana's
 * connection, so that the match ends without her. Both use the same setup with one browser context
 * per player, and addresses serve as proof of who is in which match.
 */
import type { Browser, BrowserContext, Page } from '@playwright/test'
import { barriers } from '../../kit/barriers.ts'
import { expect, type Local, shortenSplash, test, troubles } from '../../kit/fixtures.ts'
import { place } from '../../kit/page-state.ts'

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: typeof name === 'string' })
const game = (page: Page) => page.frameLocator('iframe')

async function openLobby(context: BrowserContext, local: Local, who: string) {
  await local.signIn(context, who)
  const page = await context.newPage()
  await page.goto(`${local.app}/#/games/lines/lobby`)
  await page.waitForFunction(() => window.GlobalSocketManager?.socket?.connected && window.GamesCatalog)
  return page
}

/**
 * The result is ordered Ana, then Ben, and the tests take it apart in that order. The message
 * setting is changed before either page opens.
 */
async function twoLobbies(browser: Browser, context: BrowserContext, local: Local) {
  const other = await browser.newContext({ viewport: { width: 390, height: 844 } })
  await shortenSplash(other)
  await local.patch('/local/messages', { answers: false })
  return Promise.all([openLobby(context, local, 'ana'), openLobby(other, local, 'ben')])
}

test('two meet in a lobby and play; who leaves loses, who stays sees it and wants a rematch', async ({
  browser,
  context,
  local,
}) => {
  // Two browsers on a busy machine.
  test.slow()
  const [ana, ben] = await twoLobbies(browser, context, local)
  // One list of troubles per page; they are joined at the end, so trouble on either side fails the
  // test.
  const wrong = [ana, ben].map(troubles)
  await button(ana, 'Find a Match').click()
  await expect(ana.getByText('Searching for an opponent…')).toBeVisible()
  expect(await barriers(ana)).toEqual([])
  await button(ben, 'Find a Match').click()
  await expect.poll(() => place(ana)).toMatch(/^#\/play\/lines\?match=\d+$/)
  // The address carries the match id, so equal addresses mean that both are in the same match.
  await expect.poll(() => place(ben)).toBe(place(ana))
  const match = place(ana)
  await expect(game(ana).getByText('READY')).toBeVisible()

  // The game's own buttons are hidden under the app's, and still do the work.
  const own = game(ana).locator('#muteBtn')
  // A hidden check also passes for an element that does not exist. Reading its "data-muted"
  // attribute below proves that the button is there and reacts.
  await expect(own).toBeHidden()
  await button(ana, 'Mute game').click()
  await expect(own).toHaveAttribute('data-muted', 'true')
  await button(ana, 'Reload game').click()
  // The label says "Unmute" after the reload, so the app has kept the sound off.
  await expect(button(ana, 'Unmute game')).toBeVisible()
  await expect(game(ana).getByText('READY')).toBeVisible()

  const question = ben.getByRole('dialog', { name: 'Leave the match?' })
  await button(ben, 'Back to Games').click()
  await expect(question).toBeVisible()
  expect(await barriers(ben, '[role=dialog]')).toEqual([])
  // Going back closes the question and nothing more: Ben's address must still be that of the
  // match. Leaving takes the button and a second, confirming click.
  await ben.goBack()
  await expect(question).toBeHidden()
  expect(place(ben)).toBe(match)
  await button(ben, 'Back to Games').click()
  await button(ben, 'Leave').click()
  await expect.poll(() => place(ben)).toBe('#/games/lines/lobby')

  // Ana learns of it twice: in the game's own result inside the frame, and in the app's heading
  // around it.
  await expect(game(ana).getByRole('dialog', { name: 'Result' })).toContainText('Opponent left the match')
  await expect(ana.getByRole('heading', { name: 'You won!' })).toBeVisible()
  expect(await barriers(ana)).toEqual([])
  const challenged = ben.getByRole('alert').filter({ hasText: 'Ana challenged you' })
  await button(ana, 'Rematch').click()
  await expect(challenged).toBeVisible()
  await expect.poll(() => place(ana)).toBe('#/games')
  await challenged.getByRole('button', { name: 'Play' }).click()
  await expect(game(ana).getByText('READY')).toBeVisible()
  // The rematch is a match of its own with a new id. The old address would mean that Ana was put
  // back into the finished one.
  expect(place(ana)).not.toBe(match)
  expect(wrong.flat()).toEqual([])
  await ben.context().close()
})

test('somebody challenges a match from the lobby; who was away when a match ended still learns how', async ({
  browser,
  context,
  local,
}) => {
  const [ana, ben] = await twoLobbies(browser, context, local)
  await button(ana, /^Challenge a Match/).click()
  expect(await barriers(ana, '[role=dialog]')).toEqual([])
  await button(ana, /^Ben/).click()
  await expect(ana.getByText('Waiting for Ben…')).toBeVisible()
  await ben.getByRole('alert').getByRole('button', { name: 'Play' }).click()
  await expect(game(ana).getByText('READY')).toBeVisible()

  // Cuts Ana's connection from the backend's side; her page stays open and is not told to leave.
  await local.post('/local/connection', { of: 'ana', up: false })
  await expect(ben.getByText('Opponent left the game')).toBeVisible()
  // The backend waits no longer.
  await local.post('/local/clock', { ahead_ms: 21_000 })
  // Ben's win has to be seen before Ana is let back in. Otherwise she might return to a match that
  // is still running, and the case of a missed ending would not be tested.
  await expect(ben.getByRole('heading', { name: 'You won!' })).toBeVisible()
  await local.post('/local/connection', { of: 'ana', up: true })
  // The longer limit leaves room for her page to connect again by itself, since nothing here
  // reloads it.
  await expect(ana.getByRole('heading', { name: 'You lost' })).toBeVisible({ timeout: 20_000 })
  await ben.context().close()
})
