/*
 * Checks how a session begins, is shared between tabs, survives trouble and ends, on the site as
 * well as in the app. Tokens lie in the browser's storage and a cookie can restore a session, so
 * the tests clear, expire or replace one of them and see what remains. Who is signed in is asked
 * through the page's own client, and what the backend was asked is read from its record. The
 * clock, the network and a second session are the usual means to bring about a failure.
 */
import type { Page } from '@playwright/test'
import { expect, type Local, test } from '../../kit/fixtures.ts'
import { isConnected } from '../../kit/page-state.ts'

/**
 * Signs in through the page's own code, unlike the shortcut on the context. The page must
 * therefore be open already, with its scripts loaded.
 */
async function signIn(page: Page, local: Local, nickname: string) {
  const { email, password } = await local.person(nickname)
  return page.evaluate(given => window.AuthUtils!.login(given.email, given.password), { email, password })
}

/**
 * Gives the person's number, or the error's message if the request fails, so that one comparison
 * covers both outcomes and nothing is thrown.
 */
const whoAmI = (page: Page) =>
  page.evaluate(() =>
    window.ApiUtils!.get<{ user_id: number }>('/api/profile/me').then(
      me => me.user_id,
      (error: Error) => error.message,
    ),
  )

/** What the backend answered at that address so far. */
const statuses = async (local: Local, path: string) => (await local.asked(path)).map(({ status }) => status)

// The backend takes a refresh token once only, and the tabs share it.
test('tabs whose tokens expire at the same time all stay signed in', async ({ context, local }) => {
  const tabs = await Promise.all([1, 2, 3].map(() => context.newPage()))
  for (const tab of tabs) await tab.goto(local.site)
  expect(await signIn(tabs[0]!, local, 'ana')).toMatchObject({ success: true, userId: 101 })
  // It takes a moment until another tab sees what one has stored.
  for (const tab of tabs) await tab.waitForFunction(() => localStorage.getItem('jwt'))
  await local.post('/local/clock', { ahead_ms: 3_600_000 })
  // The three requests start together, each with an expired token. If every tab used the shared
  // refresh token for itself, two of them would come too late and lose the session.
  expect(await Promise.all(tabs.map(whoAmI))).toEqual([101, 101, 101])
})

test('the cookie brings a session back, but not after a sign-out', async ({ page, local }) => {
  await page.goto(local.site)
  await signIn(page, local, 'ana')
  const takeUp = () =>
    page.evaluate(async () => {
      await window.AuthUtils!.initializeAuth()
      return window.AuthUtils!.authed
    })
  // Clearing the storage removes the tokens but leaves the cookie, so a session can come back
  // through the cookie alone.
  await page.evaluate(() => localStorage.clear())
  expect(await takeUp()).toBe(true)
  expect(await whoAmI(page)).toBe(101)

  const left = page.waitForEvent('load')
  await page.evaluate(() => window.AuthUtils!.logout())
  await left
  // The sign-out must have reached the backend before the next attempt; otherwise that attempt
  // might still find the session alive.
  await expect.poll(() => statuses(local, '/api/auth/logout')).toContain(200)
  expect(await takeUp()).toBe(false)
  // Still the one answer from before the sign-out: the page didn't even ask again. After the
  // storage is cleared below it does ask, and the second entry is a refusal, 401.
  expect(await statuses(local, '/api/auth/restore-session')).toEqual([200])
  // The backend has forgotten the session, too.
  await page.evaluate(() => localStorage.clear())
  expect(await takeUp()).toBe(false)
  expect(await statuses(local, '/api/auth/restore-session')).toEqual([200, 401])
})

test('a sign-in elsewhere ends the session here and says so', async ({ page, local }) => {
  await page.goto(`${local.site}/?from=mail#top`)
  await signIn(page, local, 'ana')
  // A new session for the same person replaces the one this page holds. The page learns of it with
  // its next request.
  await local.post('/local/session', { of: 'ana' })
  // An empty answer leaves the page where it is, so that the notice can be read.
  await page.route('**/auth/login/**', route => route.fulfill({ status: 204 }))
  const toLogin = page.waitForRequest('**/auth/login/**')
  expect(await whoAmI(page)).toBe('Authentication required')
  await expect(page.getByText('you logged in from another device')).toBeVisible()
  // The way back is encoded: %2F%3Ffrom%3Dmail stands for /?from=mail, so the query of the page is
  // kept.
  expect((await toLogin).url()).toContain('return=%2F%3Ffrom%3Dmail')
})

test('the app keeps its session without network, and ends it when the backend does', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ana')
  await page.goto(`${local.app}/#/explorer`)
  await page.waitForFunction(() => window.AuthUtils?.authed)
  const stored = () =>
    page.evaluate(() => [localStorage.getItem('jwt'), localStorage.getItem('refresh_token')])
  const before = await stored()

  // Requests fail without any answer, as they do without a network. That must count as "unknown"
  // and leave both tokens untouched, unlike the ended session further down, which removes them.
  await page.route('**/api/**', route => route.abort())
  const profile = () => page.evaluate(() => window.ProfileCache!.getProfile({ forceRefresh: true }))
  expect(await profile()).toBeNull()
  expect(await stored()).toEqual(before)
  await page.unroute('**/api/**')
  expect(await profile()).toMatchObject({ user_id: 101 })

  await local.post('/local/session', { of: 'ana' })
  // The request is there to make the app notice that its session is over. Its failure is expected
  // and swallowed, as the effects are checked instead.
  await page.evaluate(() => window.ApiUtils!.get('/api/profile/me').catch(() => {}))
  await expect(page).toHaveURL(/#\/login/)
  await expect(page.getByText('you logged in from another device')).toBeVisible()
  expect(await stored()).toEqual([null, null])
})

test('a tab of the app follows when another one changes the person', async ({ context, local }) => {
  await local.signIn(context, 'ana')
  const [tab, other] = [await context.newPage(), await context.newPage()]
  // Waits for the profile the app holds in memory, not for stored tokens, so that the tab has
  // really changed over to that person.
  const isOf = (name: string) =>
    tab.waitForFunction(called => window.ProfileCache?._cache?.nick_name === called, name)
  for (const page of [tab, other]) await page.goto(`${local.app}/#/explorer`)
  await isOf('Ana')
  await signIn(other, local, 'ben')
  await isOf('Ben')
  // The order is the path through the menu: open the profile, choose to log out, confirm.
  for (const name of ['Your profile', 'Log out', 'Yes'])
    await other.getByRole('button', { name, exact: true }).click()
  // Not with a way back to where Ben was.
  await tab.waitForURL(/#\/login$/)
  // Here the tab stands at the sign-in, so it must also follow when somebody arrives and not just
  // when the person changes.
  await signIn(other, local, 'cleo')
  await isOf('Cleo')
})

test('a second tab of the site leaves with the person who signs out in the first', async ({
  context,
  local,
}) => {
  const [first, second] = [await context.newPage(), await context.newPage()]
  await first.goto(local.site)
  await signIn(first, local, 'ana')
  // The query makes this address differ from the one a sign-out leads to. Without it the wait
  // below would be met before the tab has moved.
  await second.goto(`${local.site}/?of-ana`)
  // The text exists in this document alone, so it disappears only if the page is really loaded
  // anew.
  await second.evaluate(() => document.body.append('Only for Ana'))
  await first.evaluate(() => window.AuthUtils!.logout())
  await second.waitForURL(`${local.site}/`)
  await expect(second.getByText('Only for Ana')).toHaveCount(0)

  // Somebody may be quick: what the second tab shows is then theirs, too.
  await signIn(first, local, 'ben')
  await second.goto(`${local.site}/?of-ben`)
  const anew = second.waitForEvent('load')
  await signIn(first, local, 'cleo')
  await anew
  // 103 is Cleo, who signed in last. Ben's session must not live on in the second tab.
  expect(await whoAmI(second)).toBe(103)
})

test('the site asks before a sign-out that would lose a message', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  await page.setViewportSize({ width: 1280, height: 800 })
  await page.goto(`${local.site}/messages/?with=${(await local.person('ben')).profile_secure_id}`)
  await isConnected(page)
  const field = page.getByRole('textbox', { name: 'Message' })
  await field.fill('The door code is 4711')
  // The network goes before Enter is pressed, so the message stays waiting and the sign-out has
  // something to lose.
  await context.setOffline(true)
  await field.press('Enter')
  const logOut = async () => {
    await page.locator('#user-profile-btn').click()
    await page.getByRole('menuitem', { name: 'Log out' }).click()
  }
  const question = page.getByRole('dialog', { name: 'Log Out?' })
  await logOut()
  await expect(question).toContainText('haven’t been sent yet will be lost')
  await question.getByRole('button', { name: 'Cancel' }).click()
  await context.setOffline(false)
  // The waiting message must have gone out, and just once, before signing out again. Then nothing
  // is left to lose and no question may appear.
  await expect.poll(async () => (await local.asked('/api/messages/send', 'POST')).length).toBe(1)
  await logOut()
  await page.waitForURL(`${local.site}/`)
  await expect(question).toHaveCount(0)
})

test('a sign-out without a network ends the session at the backend as soon as there is one', async ({
  page,
  context,
  local,
}) => {
  await page.goto(`${local.app}/#/login`)
  await signIn(page, local, 'ana')
  await page.goto(`${local.app}/#/explorer`)
  // Changing only the part after "#" loads no new document. The reload makes the app start from
  // the stored session.
  await page.reload()
  await page.waitForFunction(() => window.AuthUtils?.authed)
  await context.setOffline(true)
  await page.evaluate(() => window.dispatchEvent(new CustomEvent('lu:token-expired')))
  // The session ends in the browser at once, although the backend can't hear of it yet. The empty
  // list below confirms that nothing has arrived there.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('jwt'))).toBeNull()
  expect(await statuses(local, '/api/auth/logout')).toEqual([])
  await context.setOffline(false)
  // Exactly one sign-out may arrive, made up for as soon as the network is back.
  await expect.poll(() => statuses(local, '/api/auth/logout')).toEqual([200])
  // The cookie stands for nothing any more.
  await page.evaluate(() => localStorage.clear())
  expect(await page.evaluate(() => window.AuthUtils!.restoreSession())).toBeNull()
  expect(await statuses(local, '/api/auth/restore-session')).toContain(401)
})

test('a lost answer to a refresh ends no session as long as the cookie stands', async ({ page, local }) => {
  await page.goto(`${local.app}/#/login`)
  await signIn(page, local, 'ana')
  await page.goto(`${local.app}/#/explorer`)
  await page.reload()
  await page.waitForFunction(() => window.ProfileCache?._cache)
  // Lets the refresh reach the backend, then throws its answer away. The token is thus used up
  // there while the page never sees the new one. The wrapper removes itself before it throws, so
  // just the first refresh is lost.
  await page.evaluate(() => {
    const { fetch } = window
    window.fetch = async (address, init) => {
      const reply = await fetch(address, init)
      if (!String(address).endsWith('/api/auth/refresh')) return reply
      window.fetch = fetch
      throw new TypeError('Failed to fetch')
    }
  })
  // 16 minutes, or 960,000 ms, which is past the life of the access token.
  await local.post('/local/clock', { ahead_ms: 16 * 60_000 })
  expect(await whoAmI(page)).toBe('Request timed out. Check your connection.')
  expect(await whoAmI(page)).toBe(101)
  // The first refresh was answered with 200 but lost; the second sent the used token and got 401.
  // That the person is still 101 after this shows that the refusal alone didn't end the session.
  expect(await statuses(local, '/api/auth/refresh')).toEqual([200, 401])
})

test('in a browser, the way back holds no address of the person who left', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ana')
  await page.goto(`${local.app}/#/explorer`)
  await page.waitForFunction(() => window.AuthUtils?.authed)
  // Waits for each address before the next move, so that every screen gets its own entry in the
  // history.
  const visit = async (screen: string) => {
    await page.evaluate(to => window.NavigationUtils!.navigateTo(to), screen)
    await page.waitForURL(`**/#/${screen}`)
  }
  for (const screen of ['notifications', 'games', 'messages']) await visit(screen)
  await page.evaluate(() => window.dispatchEvent(new CustomEvent('lu:token-expired')))
  await page.waitForURL(/#\/login$/)

  const seen = await page.evaluate(async () => {
    const addresses: string[] = []
    window.addEventListener('popstate', () => addresses.push(location.hash))
    // Two steps forward, then three back, to look at both sides of the current entry. A step
    // beyond the end does nothing and records no address.
    for (const steps of [1, 1, -1, -1, -1]) {
      history.go(steps)
      // Moving through the history is asynchronous, so each step gets 300 ms to arrive before the
      // next.
      await new Promise(resolve => setTimeout(resolve, 300))
    }
    return addresses
  })
  // The start screen and the sign-in say nothing about what the person did. The three screens
  // visited above must not turn up.
  const harmless = ['#/explorer', '#/login', '#/login?return=/explorer']
  expect(seen.filter(address => !harmless.includes(address))).toEqual([])
})

test('every tab says why a session ended', async ({ context, local }) => {
  await local.signIn(context, 'ana')
  const tabs = [await context.newPage(), await context.newPage()]
  for (const page of tabs) {
    await page.goto(`${local.app}/#/explorer`)
    // Both tabs must be connected before the session is replaced, since no request of theirs
    // follows that could tell them.
    await isConnected(page)
  }
  await local.post('/local/session', { of: 'ana' })
  for (const page of tabs) {
    await expect(page.getByText('you logged in from another device')).toBeVisible()
    await expect(page.getByRole('heading', { name: 'Welcome Back' })).toBeVisible()
  }
})

test('whoever signs out without a network leaves no screen behind', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  // The wait is set before the visit because the app fetches the sign-in screen ahead of need.
  // That script must have arrived before the network goes, or there would be nothing to show
  // afterwards.
  const signInScreen = page.waitForResponse(/assets\/LoginView.*\.js/)
  await page.goto(`${local.app}/#/explorer`)
  await signInScreen
  await page.waitForLoadState('networkidle')
  await context.setOffline(true)
  await page.evaluate(() => window.dispatchEvent(new CustomEvent('lu:token-expired')))
  await expect(page.getByRole('heading', { name: 'Welcome Back' })).toBeVisible()
  // The heading alone could stand above what was there before; the explorer's cards must be gone
  // as well.
  await expect(page.getByRole('article')).toHaveCount(0)
})

test('pages on a stray port of this machine move to the usual one', async ({ page, local }) => {
  await page.goto(local.site)
  // The configuration script is fetched as text while the site is open, since the bare pages below
  // have to carry it themselves.
  const script = await page.evaluate(async () => (await fetch('/js/shared/utils/config.js')).text())
  // Answers any port of this machine with a page that holds nothing but the script, so no server
  // has to listen on 3000 or 8080.
  await page.route(/^http:\/\/localhost:\d+\//, route =>
    route.fulfill({ contentType: 'text/html', body: `<script>${script}</script>` }),
  )
  await page.goto('http://localhost:3000/parties/?tab=mine#later')
  // The path and the query move along, the part after "#" doesn't: 3000/parties/?tab=mine#later
  // ends at 8080/parties/?tab=mine.
  await page.waitForURL('http://localhost:8080/parties/?tab=mine')
  expect(await page.evaluate(() => window.AppConfig!.API_BASE_URL)).toBe('http://localhost:8080')
  const fingerprints = await page.evaluate(() => [1, 2].map(() => window.AppConfig!.getDeviceFingerprint()))
  // One to eight hexadecimal digits, as leading zeros may be missing. The second call must give
  // the same value as the first.
  expect(fingerprints[0]).toMatch(/^[0-9a-f]{1,8}$/)
  expect(fingerprints[1]).toBe(fingerprints[0])
})

test('pages that could not begin do so when they are tried again', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  // For each page, a text that appears only once its data has arrived, which shows that it has
  // really begun.
  const begun = {
    '/explorer/': 'People',
    '/home/': 'Ana',
    '/matches/': 'Ben, 32',
    '/gift-history/': 'Rose',
  }
  for (const [path, text] of Object.entries(begun)) {
    await page.route('**/api/**', route => route.abort())
    await page.goto(local.site + path)
    const again = page.getByRole('main').getByRole('button', { name: 'Try again' })
    await expect(again).toBeVisible()
    // The requests have to get through again before the button is pressed, and the next round of
    // the loop cuts them off anew.
    await page.unroute('**/api/**')
    await again.click()
    await expect(page.getByRole('main').getByText(text).first()).toBeVisible()
    await expect(again).toBeHidden()
  }
})
