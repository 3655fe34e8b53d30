/*
 * Tries out what surrounds the app's screens: the tab bar and its badges, screens that open above
 * the tabs, the live connection, signing in and out, and the events of a phone's shell. Tests sign
 * in through `startAs`, which returns once the start screen has gone and the socket is connected,
 * so that events sent through `/local/emit` find somebody listening. Other `/local` addresses cut
 * the connection, set replies or move the backend's clock, and the tests then read the address,
 * the roles and the positions on the page.
 */
import type { BrowserContext, Page } from '@playwright/test'
import { expect, type Local, test, troubles } from './fixtures.ts'
import { playPhone } from './phone.ts'

/**
 * The hash alone, so "/?2#/settings" and "/#/settings" are the same place.
 */
const place = (page: Page) => new URL(page.url()).hash
const tab = (page: Page, name: string | RegExp) =>
  page.getByRole('navigation', { name: 'Main' }).getByRole('button', { name })
const header = (page: Page, title: string) => page.getByRole('heading', { name: title, level: 1 })
/**
 * Goes on waiting while the manager or its socket doesn't exist yet, as `undefined` counts as not
 * connected.
 */
const isConnected = (page: Page) => page.waitForFunction(() => window.GlobalSocketManager?.socket?.connected)

async function start(page: Page, local: Local, address = '') {
  await page.goto(local.app + address)
  await expect(page.locator('#pre-launch')).toHaveCount(0, { timeout: 12_000 })
}
/**
 * Signing in comes before the page is loaded, so the app finds the session when it starts.
 */
async function startAs(who: string, page: Page, context: BrowserContext, local: Local, address = '') {
  await local.signIn(context, who)
  await start(page, local, address)
  await isConnected(page)
}
/** Gives the screen in front more to read than fits. */
const fill = (page: Page) =>
  page.evaluate(() => {
    // The last layer in the document is taken as the one in front.
    const screen = [...document.querySelectorAll('.screen-layer > .view')].at(-1)!
    const text = Object.assign(document.createElement('div'), { className: 'tall' })
    // Neither grows nor shrinks, so the screen really becomes long enough to be scrolled to 700.
    text.style.flex = '0 0 3000px'
    screen.querySelector('main')!.append(text)
    screen.scrollTop = 700
  })
const scrolled = (page: Page) => page.evaluate(() => document.querySelector('.lu-tab-host .view')?.scrollTop)

test('tabs keep their place behind other tabs and behind what is opened from them', async ({
  page,
  context,
  local,
}) => {
  // Collects from before the first load; the list has to be empty at the end.
  const wrong = troubles(page)
  await startAs('ana', page, context, local)
  await fill(page)
  await tab(page, 'Inbox').click()
  await expect(header(page, 'Inbox')).toBeVisible()
  expect(await scrolled(page)).toBe(0)
  await tab(page, 'Explore').click()
  await expect(header(page, 'Explorer')).toBeVisible()
  expect(await scrolled(page)).toBe(700)

  const bell = page.getByRole('button', { name: /^Notifications/ })
  await bell.focus()
  await page.keyboard.press('Enter')
  await expect(header(page, 'Notifications')).toBeVisible()
  // Searching by role passes over what is hidden from assistive technology, so a covered tab bar
  // counts as gone.
  await expect(tab(page, 'Inbox')).toHaveCount(0)
  await page.keyboard.press('Tab')
  await expect(page.getByRole('button', { name: 'Go back' })).toBeFocused()
  await page.keyboard.press('Enter')
  // Going back returns the focus to the button that opened the screen, so someone on a keyboard
  // goes on from there.
  await expect(bell).toBeFocused()
  await expect(page.locator('.lu-subpage-overlay')).toHaveCount(0)
  expect(await scrolled(page)).toBe(700)

  // Not awaited yet: the listener must be in place before the tap, and the promise is settled by
  // it.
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
  await expect(header(page, 'Terms of Service')).toBeVisible()
  await expect(page.locator('.lu-tab-host .screen-layer')).toHaveCount(0)

  const signedIn = await context.newPage()
  // A second page of the same context, now signed in. Explorer lies under Settings although nobody
  // opened it.
  await startAs('ana', signedIn, context, local, '/?2#/settings')
  await expect(signedIn.locator('.lu-tab-host .mobile-header')).toContainText('Explorer')
  expect(place(signedIn)).toBe('#/settings')
})

test('the badges are live, and right again after the connection was lost', async ({
  page,
  context,
  local,
}) => {
  const emit = (event: string, payload = {}) => local.post('/local/emit', { to: 'ana', event, payload })
  await startAs('ana', page, context, local)
  await emit('unread_count', { unread_count: 99 })
  await expect(tab(page, 'Inbox, 99 unread')).toContainText('99')
  // A message that isn't one's own echo adds one to the 99. The name for screen readers says 100,
  // while the badge stops at "99+".
  await emit('new_message', { is_echo: false })
  await expect(tab(page, 'Inbox, 100 unread')).toContainText('99+')
  // Writing hides the bar for a while.
  await page.evaluate(() => {
    location.hash = '#/login'
  })
  await expect(header(page, 'Explorer')).toBeVisible()
  await expect(tab(page, 'Inbox, 100 unread')).toBeVisible()

  await local.post('/local/connection', { of: 'ana', up: false })
  await expect(page.getByText('Reconnecting to chat')).toBeVisible({ timeout: 15_000 })
  // The new answers are set while the connection is down and no event announces them, so the 1 and
  // the 42 must come from the app asking again.
  const now = { method: 'GET', status: 200, times: 9 }
  const invited = { invites: [{ status: 'pending' }] }
  await local.post('/local/reply', { ...now, path: '/api/games/findme/invites/pending', body: invited })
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
  // In place before the app starts, so the first reading of the profile fails and leaves a "?" for
  // the face.
  await context.route(unread, route => route.fulfill({ status: 503, json: {} }))
  await startAs('ana', page, context, local, '/#/inbox')
  const me = page.getByRole('button', { name: 'Your profile' })
  await expect(me).toHaveText('?')
  await context.unroute(unread)
  await local.post('/local/connection', { of: 'ana', up: false })
  // The app has to notice the loss first; a connection that came back sooner might not count as a
  // new one.
  await page.waitForFunction(() => !window.GlobalSocketManager?.socket?.connected)
  await local.post('/local/connection', { of: 'ana', up: true })
  await expect(me.locator('img')).toBeVisible({ timeout: 15_000 })
})

test('holding LIVE starts a session of one’s own, once', async ({ page, context, local }) => {
  await startAs('ana', page, context, local)
  // The button stays pressed for 700 ms, which makes this a hold and not a tap.
  await tab(page, 'LIVE').click({ delay: 700 })
  await expect.poll(() => place(page)).toMatch(/^#\/live\?start=\d+$/)
  const opened = place(page)
  await expect(header(page, 'Live')).toBeVisible()
  // The number in the address is still the same once the screen shows, so no other start has
  // replaced it.
  expect(place(page)).toBe(opened)
})

test('a match that is found leads into its game, with one step back', async ({ page, context, local }) => {
  await startAs('ana', page, context, local)
  const match = { to: 'ana', event: 'match_ready', payload: { match_id: '7', game: 'lines' } }
  await local.post('/local/emit', match)
  await expect(page.getByText(/^Match found! Playing /)).toHaveCount(1)
  await expect.poll(() => place(page)).toBe('#/play/lines?match=7')
  // A single step leads to Explorer, so the match left no extra entry in the history.
  await page.goBack()
  await expect.poll(() => place(page)).toBe('#/explorer')
})

test('whoever signs in next finds nothing of the person before', async ({ page, context, local }) => {
  await startAs('ana', page, context, local, '/#/inbox')
  // Writing to the storage raises no event in the same window, so the change is announced by hand.
  await page.evaluate(() => {
    localStorage.setItem('lu_stealth_mode', 'true')
    window.dispatchEvent(new CustomEvent('stealth-mode-changed', { detail: { active: true } }))
  })
  const stealth = page.getByText('Stealth Mode Active')
  await expect(stealth).toBeVisible()
  await local.post('/local/emit', { to: 'ana', event: 'unread_count', payload: { unread_count: 3 } })
  await expect(tab(page, 'Inbox, 3 unread')).toBeVisible()
  await tab(page, 'Explore').click()
  // The tall block marks ana's Explorer; finding it after ben has signed in would mean that her
  // screen was kept.
  await fill(page)
  for (const name of ['Your profile', 'Log out', 'Yes']) await page.getByRole('button', { name }).click()
  await expect(page.getByRole('heading', { name: 'Welcome Back' })).toBeVisible()
  await expect(stealth).toHaveCount(0)
  await expect(page.locator('.lu-tab-host .screen-layer')).toHaveCount(0)

  const people = await local.get<{ nickname: string; email: string; password: string }[]>('/local/people')
  const ben = people.find(({ nickname }) => nickname === 'ben')!
  await page.getByLabel('Email').fill(ben.email)
  await page.getByRole('textbox', { name: 'Password' }).fill(ben.password)
  await page.getByRole('button', { name: 'Sign In', exact: true }).click()
  await expect(header(page, 'Explorer')).toBeVisible()
  // `tab` also finds "Inbox, 3 unread", because a name given as a string matches parts. This check
  // wants the whole name, so no count of ana's may be left.
  await expect(tab(page, 'Inbox')).toHaveAccessibleName('Inbox')
  await expect(page.locator('.tall')).toHaveCount(0)
  await isConnected(page)
  await local.post('/local/emit', { to: 'ben', event: 'new_message', payload: {} })
  // One and not four: the count starts from nothing for ben.
  await expect(tab(page, 'Inbox, 1 unread')).toBeVisible()
})

test('a session goes on after a long sleep', async ({ page, context, local }) => {
  await startAs('ana', page, context, local)
  // Backend and page both move one hour ahead, so they agree on the time while the session has
  // aged.
  await local.post('/local/clock', { ahead_ms: 3_600_000 })
  await page.clock.install()
  await page.clock.setSystemTime(Date.now() + 3_600_000)
  await tab(page, 'Games').click()
  await expect(header(page, 'Games')).toBeVisible()
  // A request that is refused rejects and fails the test; `true` stands for any answer that came
  // through.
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

  // Runs before the app's own code at the next load, which therefore starts offline. The flag
  // turns in the capture phase, so listeners of the app that hear "online" already read `true`.
  await context.addInitScript(() => {
    let online = false
    Object.defineProperty(navigator, 'onLine', { get: () => online })
    window.addEventListener('online', () => (online = true), { capture: true })
  })
  // The query makes this a real load; a change of the hash alone would keep the running page and
  // never run the script above.
  await start(page, local, '/?offline#/parties')
  await expect(strip).toBeVisible()
  // Left pending on purpose, as it can't settle before the network is back. The queue is looked at
  // in between and must hold this one request.
  const written = page.evaluate(() =>
    window.ApiUtils!.put('/api/profile/me', { bio: 'Hello' }).then(() => 'sent'),
  )
  expect(await page.evaluate(() => window.ApiUtils!._offlineQueue.length)).toBe(1)
  await page.evaluate(() => window.dispatchEvent(new Event('online')))
  expect(await written).toBe('sent')
})

test('a phone lets go of the connection in the background and takes it up again', async ({
  page,
  context,
  local,
}) => {
  // The shell must be there before the app loads. It records the calls it gets, which is how
  // `minimized` counts.
  const phone = await playPhone(context, 'android', {
    App: { minimizeApp: () => {} },
    StatusBar: { setStyle: () => {}, setBackgroundColor: () => {} },
  })
  const minimized = () => phone.calls.filter(({ name }) => name === 'App.minimizeApp').length
  const press = (canGoBack: boolean) => phone.emit(page, 'App', 'backButton', { canGoBack })
  await startAs('ana', page, context, local)
  await phone.emit(page, 'App', 'appStateChange', { isActive: false })
  await page.waitForFunction(() => !window.GlobalSocketManager?.socket?.connected)
  await phone.emit(page, 'App', 'appStateChange', { isActive: true })
  await isConnected(page)

  await page.getByRole('button', { name: /^Notifications/ }).click()
  await expect(header(page, 'Notifications')).toBeVisible()
  // Opened above Notifications, so that the back button has two things to close: the dialog first,
  // with the address unchanged, and then the screen.
  await page.evaluate(() => window.ReportModal!.open({ userId: 102, userNickname: 'ben' }))
  const report = page.getByRole('dialog', { name: 'Report User' })
  await expect(report).toBeVisible()
  await press(true)
  await expect(report).toHaveCount(0)
  expect(place(page)).toBe('#/notifications')
  await press(true)
  await expect.poll(() => place(page)).toBe('#/explorer')
  await page.getByRole('button', { name: 'Your profile' }).click()
  const menu = page.getByRole('dialog', { name: 'Your profile' })
  await expect(menu).toBeVisible()
  // The menu can be visible before it is entered among the open sheets, and the press should come
  // after that.
  await page.waitForFunction(() => window.__openSheets?.size === 1)
  await press(true)
  await expect(menu).toHaveCount(0)
  // Each press so far had something to close; the next one finds the bare tab and puts the app in
  // the background.
  expect(minimized()).toBe(0)
  await press(true)
  await expect.poll(minimized).toBe(1)
  await page.evaluate(() => window.dispatchEvent(new CustomEvent('lu:token-expired')))
  await expect(page.getByRole('heading', { name: 'Welcome Back' })).toBeVisible()
  // What lies behind the sign-in is closed now.
  await press(true)
  // The history still has entries from before, but the press leaves the app instead of going back
  // to them.
  await expect.poll(minimized).toBe(2)
})

test('a phone that gets no answer when it comes back is live again later', async ({
  page,
  context,
  local,
}) => {
  const phone = await playPhone(context, 'android')
  await startAs('ana', page, context, local)
  await phone.emit(page, 'App', 'appStateChange', { isActive: false })
  await page.waitForFunction(() => !window.GlobalSocketManager?.socket?.connected)
  // The hour passes while the app is in the background, so it comes back with an old session.
  await local.post('/local/clock', { ahead_ms: 3_600_000 })
  await page.clock.install()
  await page.clock.setSystemTime(Date.now() + 3_600_000)
  // The first attempt to renew the session fails. The app has to try again by itself, and must not
  // take the failure for a sign-out.
  await local.post('/local/reply', { method: 'POST', path: '/api/auth/refresh', status: 503, times: 1 })
  await phone.emit(page, 'App', 'appStateChange', { isActive: true })
  await isConnected(page)
  expect(place(page)).toBe('#/explorer')
})

test('the last field of a screen can be seen above an iPhone’s keyboard', async ({
  page,
  context,
  local,
}) => {
  await playPhone(context, 'ios')
  await startAs('ana', page, context, local, '/#/settings')
  await page.evaluate(() => {
    const field = Object.assign(document.createElement('input'), { id: 'last' })
    // The automatic margin pushes the field to the very bottom, where the keyboard would cover it.
    field.style.cssText = 'flex: none; height: 44px; margin-top: auto'
    document.querySelector('.lu-subpage-overlay main')!.append(field)
  })
  const field = page.locator('#last')
  await field.focus()
  await page.evaluate(() => {
    // Stands in for the keyboard: both events carry its height of 300, in the order in which they
    // come on a phone.
    for (const name of ['keyboardWillShow', 'keyboardDidShow'])
      window.dispatchEvent(Object.assign(new Event(name), { keyboardHeight: 300 }))
  })
  const end = async () => {
    const { y, height } = (await field.boundingBox())!
    return y + height
  }
  // The lower edge of the field must end above the keyboard, whose top is 300 below the screen's
  // height. Polling leaves time for scrolling.
  await expect.poll(end).toBeLessThanOrEqual(page.viewportSize()!.height - 300)
})

test('a phone held sideways has nothing behind its camera', async ({ page, context, local }) => {
  await page.setViewportSize({ width: 844, height: 390 })
  const cdp = await context.newCDPSession(page)
  // Keeps 59 pixels free on both sides, as a camera cut-out would in this position.
  await cdp.send('Emulation.setSafeAreaInsetsOverride', { insets: { left: 59, right: 59 } })
  await startAs('ana', page, context, local)
  const { x } = (await page.locator('.mobile-header .brand-mark').boundingBox())!
  expect(x).toBeGreaterThanOrEqual(59)
  await page.getByRole('button', { name: /^Notifications/ }).click()
  const back = page.getByRole('button', { name: 'Go back' })
  // The screen may still be sliding in, so the position is awaited first and then held against the
  // 59.
  await expect.poll(async () => (await back.boundingBox())?.x).toBeLessThan(100)
  expect((await back.boundingBox())!.x).toBeGreaterThanOrEqual(59)
})

test.describe('with fingers', () => {
  test.use({ hasTouch: true })
  test('a screen can be dragged back from the left edge', async ({ page, context, local }) => {
    await startAs('ana', page, context, local)
    const cdp = await context.newCDPSession(page)
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x?: number) =>
      cdp.send('Input.dispatchTouchEvent', { type, touchPoints: x === undefined ? [] : [{ x, y: 400 }] })
    // Moves in eight even steps, 12.5 pixels each from 10 to 110, and leaves the finger down; the
    // caller ends the touch.
    const drag = async (from: number, to: number) => {
      await touch('touchStart', from)
      for (let step = 1; step <= 8; step++) await touch('touchMove', from + ((to - from) * step) / 8)
    }
    const layer = page.locator('.lu-subpage-overlay')
    const left = async () => (await layer.boundingBox())?.x

    await page.getByRole('button', { name: /^Notifications/ }).tap()
    // The screen has to be at rest before it is dragged, or the distances below would be off.
    await expect.poll(left).toBe(0)
    await drag(10, 110)
    // The screen follows the finger one to one: from 10 to 110 makes 100.
    await expect.poll(left).toBe(100)
    // Slowly: the finger rests before it leaves.
    await page.waitForFunction(
      from => performance.now() > from + 600,
      await page.evaluate(() => performance.now()),
    )
    // Without speed and after 100 of 390 pixels, letting go brings the screen back.
    await touch('touchEnd')
    await expect.poll(left).toBe(0)

    // Starts at 40, too far from the edge to count as going back, however long the way.
    await drag(40, 300)
    await touch('touchEnd')
    await expect.poll(left).toBe(0)
    expect(place(page)).toBe('#/notifications')

    // Nothing stops half-way while the backend renews the session.
    await page.evaluate(() => localStorage.setItem('jwt', `x.${btoa('{"exp":1}')}.x`))
    await local.post('/local/reply', { method: 'POST', path: '/api/auth/refresh', delay_ms: 2500 })
    await drag(10, 300)
    await touch('touchEnd')
    // 390 is the full width: the screen has left completely.
    await expect.poll(left).toBe(390)
    await expect.poll(() => place(page)).toBe('#/explorer')
    await expect(layer).toHaveCount(0)

    // A screen that opens under the finger stays.
    await page.getByRole('button', { name: /^Notifications/ }).tap()
    await expect.poll(left).toBe(0)
    await drag(10, 300)
    // The address changes while the finger is still down, so letting go must not close the screen
    // that has just come.
    await page.evaluate(() => {
      location.hash = '#/settings'
    })
    await expect(header(page, 'Settings')).toBeVisible()
    await touch('touchEnd')
    await expect(layer).toHaveCount(1)
    // Somebody who came here from another such screen goes back one by one.
    await expect.poll(left).toBe(0)
    await drag(10, 300)
    await touch('touchEnd')
    // Read at once and without polling, because this drag isn't meant to move the screen at all.
    expect(await left()).toBe(0)
    expect(place(page)).toBe('#/settings')
  })
})
