/*
 * Puts two people into the games hub at once, each in a browser context of their own, and checks
 * that what one does reaches the other. Both pages must have their socket connected before
 * anything is sent, which the shared way of opening the hub takes care of. One test goes from a
 * challenge to the match, the other brings together two who look for an opponent. Both end with
 * the two pages at the same game.
 */
import type { Browser, Page } from '@playwright/test'
import { barriers } from '../../kit/barriers.ts'
import { answerCookies, expect, type Local, test, troubles } from '../../kit/fixtures.ts'

test.use({ viewport: { width: 1440, height: 900 } })

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: typeof name === 'string' })
const MATCH = /\/games\/[a-z-]+\/\?match=\d+$/

async function open(page: Page, local: Local) {
  await page.goto(`${local.site}/games/`)
  await expect(page.getByRole('region', { name: 'Browse all games' })).toBeVisible()
  // The region can be visible before the socket is connected, and what the other player does in
  // between might not arrive.
  await page.waitForFunction(() => window.GlobalSocketManager?.socket?.connected)
  return page
}
async function openAs(browser: Browser, local: Local, who: string) {
  // Cookies and storage belong to a context, so Ben can be signed in beside Ana. Whoever calls
  // this has to close the context when done.
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  await answerCookies(context)
  await local.signIn(context, who)
  return open(await context.newPage(), local)
}

test('somebody answers challenges, sends one, and plays', async ({ browser, context, page, local }) => {
  const wrong = troubles(page)
  await local.patch('/local/messages', { answers: false })
  await local.signIn(context, 'ana')
  // Ana is the fixture's own page, the one whose troubles are collected. Ben's page is opened
  // after hers and isn't watched.
  const [ana, ben] = [await open(page, local), await openAs(browser, local, 'ben')]
  await expect(ana.getByText('2 challenges waiting')).toBeVisible()
  await button(ana, 'Decline challenge from Kenji').click()
  // Two challenges were waiting; with one declined, the wording changes to the singular.
  await expect(ana.getByText('You have a challenge!')).toBeVisible()
  await button(ana, 'Nudge Dalia').click()
  await expect(ana.getByText('Nudge sent')).toBeVisible()

  await test.step('from the board to a challenge, which arrives at once', async () => {
    await button(ana, 'See full leaderboard').click()
    await ana.getByRole('tab', { name: 'Matches' }).click()
    await button(ana, /^View Ben/).click()
    const card = ana.getByRole('dialog', { name: 'Ben' })
    await expect(card).toContainText('YOUR WINS')
    expect(await barriers(ana, '[role=dialog]')).toEqual([])
    await card.getByRole('button', { name: 'Challenge Ben' }).click()
    await button(ana, 'Choose Duvove Dodivo').click()
    await ana.getByLabel('Add a message').fill('Ready to lose?')
    expect(await barriers(ana, '[role=dialog]')).toEqual([])
    await button(ana, 'Send Challenge').click()
    await expect(ana.getByText('Challenge sent to Ben!')).toBeVisible()
    // The browser's way back, too.
    await ana.goBack()
    // The sent challenge has to show on the hub itself, once the dialogs are left behind.
    await expect(button(ana, 'Waiting — game vs Ben')).toBeVisible()
  })

  await button(ben, 'Accept challenge from Ana').click()
  await ben.waitForURL(MATCH)
  // Ana presses nothing here: Ben's acceptance alone has to take her page to the match.
  await ana.waitForURL(MATCH)
  // Equal queries mean the same match: with ?match=7 on one side, the other has to show 7, too.
  expect(new URL(ana.url()).search).toBe(new URL(ben.url()).search)
  expect(wrong).toEqual([])
  await ben.context().close()
})

test('two who look for an opponent find each other, from a lobby and from the page', async ({
  browser,
  context,
  page,
  local,
}) => {
  await local.patch('/local/messages', { answers: false })
  await local.signIn(context, 'ana')
  const [ana, ben] = [await open(page, local), await openAs(browser, local, 'ben')]
  await ana.getByPlaceholder('Search games, players…').fill('riduv')
  await button(ana, 'Play Riduv Adedo').click()
  const lobby = ana.getByRole('dialog', { name: 'Lobby — Riduv Adedo' })
  expect(await barriers(ana, '[role=dialog]')).toEqual([])
  // The names of these buttons go on after the words given, so just their beginning is matched.
  await button(ana, /^Quick Match/).click()
  await expect(lobby).toContainText('Finding your opponent…')
  // Leaving isn't giving up.
  await ana.keyboard.press('Escape')
  await expect(ana.getByText('Looking for an opponent…')).toBeVisible()
  await button(ben, /^Quick Play/).click()
  // Ben has chosen no game. He lands in the one Ana picked because her search was still running
  // after she closed the lobby.
  await ben.waitForURL(/\/games\/snake-arena\/\?match=/)
  await ana.waitForURL(/\/games\/snake-arena\/\?match=/)
  await ben.context().close()
})
