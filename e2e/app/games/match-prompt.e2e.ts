/*
 * Checks the two prompts that reach a player on any screen: a direct challenge and a match found
 * by a search. Ben mostly acts through API calls made inside his own page, while Ana's page is
 * where the prompts are seen and answered. For searches, a shared setup returns both pages
 * together with meet(), which brings about a new match and returns its id, and declined(), which
 * listens on Ben's side. Ana's context has a controllable clock there, so time limits can be
 * reached without waiting.
 */
import type { Browser, BrowserContext, Page } from '@playwright/test'
import { barriers } from '../../kit/barriers.ts'
import { expect, type Local, test, troubles } from '../../kit/fixtures.ts'
import { place } from '../../kit/page-state.ts'

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const ROOT = '/api/games/findme'

async function open(context: BrowserContext, local: Local, who: string, screen: string) {
  await local.signIn(context, who)
  const page = await context.newPage()
  await page.goto(`${local.app}/#${screen}`)
  // A loaded page is not enough: the socket must be connected and the games catalogue present
  // before a test goes on.
  await page.waitForFunction(() => window.GlobalSocketManager?.socket?.connected && window.GamesCatalog)
  return page
}
/**
 * Sends the request from within the given page, so it counts as that page's user. The function is
 * serialised on its way to the browser and can't see variables from here, which is why path and
 * body are handed over as an argument.
 */
const ask = <T>(page: Page, path: string, body: object) =>
  page.evaluate(([to, what]) => window.ApiUtils!.post<T>(to, what), [`${ROOT}${path}`, body] as const)

test('a challenge shows over any screen: declined, looked at, played', async ({
  browser,
  context,
  local,
}) => {
  const ben = await open(await browser.newContext(), local, 'ben', '/settings')
  const ana = await open(context, local, 'ana', '/explorer')
  const wrong = troubles(ana)
  const { profile_secure_id: invited_profile_secure_id } = await local.person('ana')
  const challenge = () => ask(ben, '/invite', { invited_profile_secure_id, game_name: 'lines' })
  const banner = ana.getByRole('alert').filter({ hasText: 'challenged you' })

  // The overlays come right after the first screen.
  await expect(async () => {
    // A challenge sent too early shows no banner, so each attempt sends a new one and gives it two
    // seconds.
    await challenge()
    await expect(banner).toBeVisible({ timeout: 2000 })
  }).toPass()
  await expect(banner).toContainText('Ben challenged you')
  expect(await barriers(ana, '.invite')).toEqual([])
  await banner.getByRole('button', { name: 'Decline' }).click()
  await expect(ben.getByText('Ana declined your game challenge.')).toBeVisible()
  await expect(banner).toHaveCount(0)

  await challenge()
  await banner.getByText('Ben challenged you').click()
  // The games show it, and the address forgets it.
  await expect(ana.locator('.named').getByText('Ben')).toBeInViewport()
  // An exact comparison: a parameter left over in the address would fail here.
  expect(place(ana)).toBe('#/games')
  await expect(banner).toHaveCount(0)

  await ana.goBack()
  await challenge()
  const play = banner.getByRole('button', { name: 'Play' })
  // What has just appeared takes no key either.
  await play.hover()
  await play.press('Enter')
  await expect.poll(() => place(ana)).toMatch(/^#\/play\/lines\?match=\d+$/)
  // As from another device of his: there he plays, here he only hears of it.
  await expect(ben.getByText('Ana accepted your challenge. It waits under Games.')).toBeVisible()
  expect(place(ben)).toBe('#/settings')
  expect(wrong).toEqual([])
  await ben.context().close()
})

/** Ana searches while Ben waits to meet her, as often as the test wants. */
async function search(browser: Browser, context: BrowserContext, local: Local) {
  await local.patch('/local/messages', { answers: false })
  const ben = await open(await browser.newContext(), local, 'ben', '/settings')
  // The clock has to be installed before Ana's page opens, so that the app's timers run on it.
  // Time still passes by itself until a test moves it. Ben has another context and stays on real
  // time.
  await context.clock.install()
  const ana = await open(context, local, 'ana', '/dev/games')
  const prompt = ana.getByRole('dialog', { name: 'Match found' })
  // Call this before the step that declines, and await it afterwards: an event that fires before
  // the listener is there is lost.
  const declined = () =>
    ben.evaluate(
      () =>
        new Promise(heard =>
          addEventListener('lu:game-match-declined', ({ detail }) => heard(detail.match_id), { once: true }),
        ),
    )
  // Ana starts a search and moves to the settings; then Ben joins the queue and completes the
  // match. It begins by setting the address, so it can be called again from wherever the last
  // round ended.
  async function meet() {
    await ana.evaluate(() => {
      location.hash = '/dev/games'
    })
    await button(ana, 'Lines, then any game').click()
    await expect(ana.getByRole('status').filter({ hasText: 'searching' })).toBeVisible()
    // Ben may enqueue only once the backend counts Ana's search, because his request is expected
    // to return a match at once.
    await expect
      .poll(async () => (await ask<{ total: number }>(ben, '/quick-match/heartbeat', {})).total)
      .toBe(1)
    // Changing the hash does not reload the page, so the search goes on while Ana is on another
    // screen.
    await ana.evaluate(() => {
      location.hash = '/settings'
    })
    const match = await ask<{ match_id: string }>(ben, '/quick-match/enqueue', { game_ids: ['lines'] })
    await expect(prompt).toContainText('Ben · ')
    return match.match_id
  }
  return { ana, ben, prompt, declined, meet }
}

test('a match that a search finds is offered: refused, played', async ({ browser, context, local }) => {
  const { ana, ben, prompt, declined, meet } = await search(browser, context, local)
  const wrong = troubles(ana)
  const first = await meet()
  expect(await barriers(ana, '[role=dialog]')).toEqual([])
  await expect(prompt).toBeFocused()
  const refused = declined()
  await button(ana, 'Not now').click()
  // The id ties the refusal to this very match.
  expect(await refused).toBe(first)
  await expect(prompt).toHaveCount(0)

  const second = await meet()
  // Long enough for the app's own way into a match.
  await ana.clock.runFor(2000)
  // Two seconds of page time have passed and Ana is still on the settings: the offer waits for her
  // and does not pull her into the game.
  expect(place(ana)).toBe('#/settings')
  await prompt.getByRole('button', { name: 'Play now' }).click()
  await expect.poll(() => place(ana)).toBe(`#/play/lines?match=${second}`)
  expect(wrong).toEqual([])
  await ben.context().close()
})

test('a match that nobody takes is declined after 30 seconds', async ({ browser, context, local }) => {
  const { ana, ben, prompt, declined, meet } = await search(browser, context, local)
  const match = await meet()
  const left = declined()
  // Jumps ahead 30 seconds on Ana's page and fires what has come due. Nobody clicks, so the
  // decline that Ben hears comes from the time limit.
  await ana.clock.fastForward(30_000)
  expect(await left).toBe(match)
  await expect(prompt).toHaveCount(0)
  await ben.context().close()
})
