/*
 * Checks the frame around the screens: tabs that keep their scroll position, screens laid over
 * them, unread badges, and what remains after a lost connection or a change of person. Badges and
 * challenges are driven by events that the local backend sends to a named person, so they need the
 * live connection. For scrolling, fill makes the front screen longer and moves it to 700, and
 * scrolled later reads where the tab stands.
 */
import type { Page } from '@playwright/test'
import { gameKeys } from '#core/storage/games.ts'
import { expect, test, troubles } from '../../kit/fixtures.ts'
import { isConnected, place, start, startAs } from '../../kit/page-state.ts'

/**
 * Searches only the main navigation. A string also matches part of a name, so "Inbox" finds
 * "Inbox, 99 unread" too.
 */
const tab = (page: Page, name: string | RegExp) =>
  page.getByRole('navigation', { name: 'Main' }).getByRole('button', { name })
const header = (page: Page, title: string) => page.getByRole('heading', { name: title, level: 1 })

/** Gives the screen in front more to read than fits. */
const fill = (page: Page) =>
  page.evaluate(() => {
    // The last layer in the document is taken as the one in front.
    const screen = [...document.querySelectorAll('.screen-layer > .view')].at(-1)!
    const text = Object.assign(document.createElement('div'), { className: 'tall' })
    // The block neither grows nor shrinks. Without its 3000 px a short screen would cut the scroll
    // position below 700.
    text.style.flex = '0 0 3000px'
    screen.querySelector('main')!.append(text)
    screen.scrollTop = 700
  })
/**
 * Looks into the tab host, not at a screen opened over it. It gives undefined when no tab is
 * there, so a lost tab fails the comparison.
 */
const scrolled = (page: Page) => page.evaluate(() => document.querySelector('.lu-tab-host .view')?.scrollTop)

test('tabs keep their place behind other tabs and behind what is opened from them', async ({
  page,
  context,
  local,
}) => {
  const wrong = troubles(page)
  await startAs('ana', page, context, local)
  await fill(page)
  await tab(page, 'Inbox').click()
  await expect(header(page, 'Inbox')).toBeVisible()
  // Explorer was left at 700. A 0 here shows that the position belongs to each tab and isn't
  // shared.
  expect(await scrolled(page)).toBe(0)
  await tab(page, 'Explore').click()
  await expect(header(page, 'Explorer')).toBeVisible()
  expect(await scrolled(page)).toBe(700)

  const bell = page.getByRole('button', { name: /^Notifications/ })
  // Opened from the keyboard, so that the way back can be checked: focus has to return to the
  // bell.
  await bell.focus()
  await page.keyboard.press('Enter')
  await expect(header(page, 'Notifications')).toBeVisible()
  // A search by role passes over hidden elements, so 0 means that the bar can't be reached, not
  // that it has left the document.
  await expect(tab(page, 'Inbox')).toHaveCount(0)
  await page.keyboard.press('Tab')
  await expect(page.getByRole('button', { name: 'Go back' })).toBeFocused()
  await page.keyboard.press('Enter')
  await expect(bell).toBeFocused()
  await expect(page.locator('.lu-subpage-overlay')).toHaveCount(0)
  expect(await scrolled(page)).toBe(700)

  // Not awaited yet, because the listener has to be in place before the tap that sets off the
  // event.
  const tapped = page.evaluate(
    () =>
      new Promise(resolve =>
        window.addEventListener('tab:retap', ({ detail }) => resolve(detail), { once: true }),
      ),
  )
  await tab(page, 'Explore').click()
  expect(await tapped).toEqual({ name: 'explorer' })
  expect(wrong).toEqual([])
})

test('a screen that is opened straight away has a tab under it, unless nobody is signed in', async ({
  page,
  context,
  local,
}) => {
  await start(page, local, '/#/terms')
  await expect(header(page, 'User Agreement')).toBeVisible()
  await expect(page.locator('.lu-tab-host .screen-layer')).toHaveCount(0)

  const signedIn = await context.newPage()
  await startAs('ana', signedIn, context, local, '/?2#/settings')
  await expect(signedIn.locator('.lu-tab-host .mobile-header')).toContainText('Explorer')
  expect(place(signedIn)).toBe('#/settings')

  // The browser still knows a screen after this one, but none before.
  await signedIn.evaluate(() => location.assign('#/terms'))
  await expect(header(signedIn, 'User Agreement')).toBeVisible()
  // Two screens lie over each other here, each with this button, and the last is in front. The
  // locator searches anew at each click, so the second click finds the button of Settings.
  const back = signedIn.getByRole('button', { name: 'Go back' }).last()
  await back.click()
  await expect(header(signedIn, 'Settings')).toBeVisible()
  await expect(signedIn.locator('.lu-subpage-overlay')).toHaveCount(1)
  await back.click()
  await expect.poll(() => place(signedIn)).toBe('#/explorer')
})

test('the badges are live, and right again after the connection was lost', async ({
  page,
  context,
  local,
}) => {
  const emit = (event: string, payload = {}) => local.post('/local/emit', { to: 'ana', event, payload })
  await startAs('ana', page, context, local)
  // Two invitations wait, too.
  await emit('unread_count', { unread_count: 97 })
  // 97 messages and 2 invitations make 99, still shown in full. One more makes 100: the badge then
  // says 99+, while the accessible name keeps the exact number.
  await expect(tab(page, 'Inbox, 99 unread')).toContainText('99')
  const times = async (path: string) => (await local.asked(path)).length
  const pending = '/api/games/findme/invites/pending'
  // The start may have asked for the invitations already, so only the increase from here is
  // checked.
  const before = await times(pending)
  // A cancelled invitation makes the app ask for the pending ones again. There are still two, so
  // the message alone leads from 99 to 100.
  await emit('game_invite_cancelled', { id: 7 })
  await emit('new_message', { is_echo: false })
  await expect(tab(page, 'Inbox, 100 unread')).toContainText('99+')
  // Writing hides the bar for a while.
  await page.evaluate(() => {
    location.hash = '#/login'
  })
  // With ana signed in, the sign-in address leads back to Explorer.
  await expect(header(page, 'Explorer')).toBeVisible()
  await expect(tab(page, 'Inbox, 100 unread')).toBeVisible()

  await local.post('/local/connection', { of: 'ana', up: false })
  await expect(page.getByText('Reconnecting to chat')).toBeVisible({ timeout: 15_000 })
  // The app and the modules that it shares with the site heard the same events: only one of them has acted.
  await expect.poll(() => times(pending)).toBe(before + 1)
  expect(await times('/api/messages/update-online-status')).toBe(1)
  // Planted while the connection is down, so the 1 and the 42 can only come from asking again once
  // it is back. The replies last for several requests.
  const now = { method: 'GET', status: 200, times: 9 }
  const invited = { invites: [{ status: 'pending' }] }
  await local.post('/local/reply', { ...now, path: pending, body: invited })
  await local.post('/local/reply', { ...now, path: '/api/notifications/unread-count', body: { count: 42 } })
  await local.post('/local/connection', { of: 'ana', up: true })
  await expect(tab(page, 'Games, 1 unread')).toBeVisible({ timeout: 15_000 })
  await expect(page.getByRole('button', { name: 'Notifications, 42 unread' })).toBeVisible()
  await expect(page.getByText('Reconnecting to chat')).toHaveCount(0)
})

test('a face that could not be read at the start comes with the connection', async ({
  page,
  context,
  local,
}) => {
  const unread = '**/api/profile/me'
  // Set before the page opens and kept until unroute, so the profile can't be read at the start
  // and a question mark stands in for the picture.
  await context.route(unread, route => route.fulfill({ status: 503, json: {} }))
  await startAs('ana', page, context, local, '/#/inbox')
  const me = page.getByRole('button', { name: 'Your profile' })
  await expect(me).toHaveText('?')
  await context.unroute(unread)
  await local.post('/local/connection', { of: 'ana', up: false })
  // The page has to notice the loss first, or there would be no reconnection to make it read the
  // profile again.
  await page.waitForFunction(() => !window.GlobalSocketManager?.socket?.connected)
  await local.post('/local/connection', { of: 'ana', up: true })
  await expect(me.locator('img')).toBeVisible({ timeout: 15_000 })
})

test('holding LIVE leads to a stream of one’s own, and back to the list', async ({
  page,
  context,
  local,
}) => {
  await startAs('ana', page, context, local)
  // Keeps the button down for 700 ms, long enough to count as holding and not as a tap.
  await tab(page, 'LIVE').click({ delay: 700 })
  await expect.poll(() => place(page)).toBe('#/live/new')
  await page.goBack()
  await expect(header(page, 'Live')).toBeVisible()
  // One step back stops at the list, not at Explorer, where the test began.
  expect(place(page)).toBe('#/live')
})

test('an accepted challenge leads into its game, with one step back', async ({ page, context, local }) => {
  await startAs('ana', page, context, local)
  const invite = { match_id: '7', game_id: 'lines', to_profile_secure_id: 'ben' }
  // Marks the challenge as sent from here. The entry joins game and receiver, "lines" and "ben",
  // the same pair that the reply for sent invitations gives for match 7.
  await page.evaluate(key => localStorage.setItem(key, '["lines ben"]'), gameKeys.sentHere)
  await page.route('**/invites/sent', route => route.fulfill({ json: { invites: [invite] } }))
  const match = { to: 'ana', event: 'match_ready', payload: { match_id: '7', game: 'lines' } }
  await local.post('/local/emit', match)
  await expect(page.getByText(/^Match found! Playing /)).toHaveCount(1)
  await expect.poll(() => place(page)).toBe('#/play/lines?match=7')
  // Nothing of the challenge may lie between the game and Explorer.
  await page.goBack()
  await expect.poll(() => place(page)).toBe('#/explorer')
})

test('whoever signs in next finds nothing of the person before', async ({ page, context, local }) => {
  await startAs('ana', page, context, local, '/#/inbox')
  // Turns the mode on in the page alone, by the stored value and its event, without saving it to
  // the backend.
  await page.evaluate(() => {
    localStorage.setItem('lu_stealth_mode', 'true')
    window.dispatchEvent(new CustomEvent('stealth-mode-changed', { detail: { active: true } }))
  })
  const stealth = page.getByText('Stealth Mode Active')
  await expect(stealth).toBeVisible()
  await local.post('/local/emit', { to: 'ana', event: 'unread_count', payload: { unread_count: 1 } })
  // One message and the two waiting invitations make 3.
  await expect(tab(page, 'Inbox, 3 unread')).toBeVisible()
  await tab(page, 'Explore').click()
  await fill(page)
  // Each of these buttons appears only after the one before it was pressed, so the order matters.
  for (const name of ['Your profile', 'Log out', 'Yes']) await page.getByRole('button', { name }).click()
  await expect(page.getByRole('heading', { name: 'Welcome Back' })).toBeVisible()
  await expect(stealth).toHaveCount(0)
  await expect(page.locator('.lu-tab-host .screen-layer')).toHaveCount(0)

  const ben = await local.person('ben')
  await page.getByLabel('Email').fill(ben.email)
  await page.getByRole('textbox', { name: 'Password' }).fill(ben.password)
  await page.getByRole('button', { name: 'Sign In', exact: true }).click()
  await expect(header(page, 'Explorer')).toBeVisible()
  // tab alone would also accept "Inbox, 3 unread". The full accessible name proves that ana's
  // count is gone.
  await expect(tab(page, 'Inbox')).toHaveAccessibleName('Inbox')
  // The block that fill added would still be here if Explorer had been kept from ana.
  await expect(page.locator('.tall')).toHaveCount(0)
  await isConnected(page)
  await local.post('/local/emit', { to: 'ben', event: 'new_message', payload: {} })
  // Ben starts from nothing, so one message gives exactly 1.
  await expect(tab(page, 'Inbox, 1 unread')).toBeVisible()
})

test('a session goes on after a long sleep', async ({ page, context, local }) => {
  await startAs('ana', page, context, local)
  // Both clocks go an hour ahead. If the backend stayed behind, it could still accept the old
  // session, and nothing would have to be renewed.
  await local.post('/local/clock', { ahead_ms: 3_600_000 })
  await page.clock.install()
  await page.clock.setSystemTime(Date.now() + 3_600_000)
  await tab(page, 'Games').click()
  await expect(header(page, 'Games')).toBeVisible()
  // A rejected request would fail the evaluate call, so true means that the profile was really
  // read.
  expect(await page.evaluate(() => window.ApiUtils!.get('/api/profile/me').then(() => true))).toBe(true)
})

test('without a network the app says so, and what is written waits from the start', async ({
  page,
  context,
  local,
}) => {
  await startAs('ana', page, context, local)
  await context.setOffline(true)
  const strip = page.getByText('No internet connection. Waiting for network')
  await expect(strip).toBeVisible()
  await context.setOffline(false)
  await expect(strip).toHaveCount(0)
  await isConnected(page)

  // Runs in a new document before the app's own code. The page counts as offline until an online
  // event, and the capturing listener changes the value first, so the app's listeners already read
  // true.
  await context.addInitScript(() => {
    let online = false
    Object.defineProperty(navigator, 'onLine', { get: () => online })
    window.addEventListener('online', () => (online = true), { capture: true })
  })
  // The changed query forces a full load. A new hash alone would keep the document, and the script
  // above would not run.
  await start(page, local, '/?offline#/parties')
  await expect(strip).toBeVisible()
  // Not awaited, as it settles only once the page is online. The queue length of 1 shows that the
  // write is waiting and hasn't failed.
  const written = page.evaluate(() =>
    window.ApiUtils!.put('/api/profile/me', { bio: 'Hello' }).then(() => 'sent'),
  )
  expect(await page.evaluate(() => window.ApiUtils!._offlineQueue.length)).toBe(1)
  await page.evaluate(() => window.dispatchEvent(new Event('online')))
  expect(await written).toBe('sent')
})
