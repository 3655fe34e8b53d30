/*
 * Playwright tests that drive the app from launch to sign-out and judge it by the hash route, by
 * web storage, by a played phone's stores and by the local server's log. The usual path is to
 * prepare the context first (session, phone, saved settings), open the app, wait for `started`,
 * and then read state. Tests about the first picture stop at `waitUntil: 'commit'` instead, since
 * a later moment could miss it. A second start is made by reloading or by a new page in the same
 * context, so whatever survives has to come from storage, the cookie or the phone.
 */
import { devices, type Page } from '@playwright/test'
import { expect, test, troubles } from '../../kit/fixtures.ts'
import { isConnected, place, start, startAs, started } from '../../kit/page-state.ts'
import { playPhone } from '../../kit/phone.ts'

/** Past the launch splash. */
const stored = (page: Page, key: string) => page.evaluate(key => localStorage.getItem(key), key)
/**
 * `meanwhile` runs once "Log out" is on the screen but before it is clicked, so a test can change
 * conditions after the way there has been walked. The function returns right after the click on
 * "Yes" without waiting for an outcome, which is why callers poll for it.
 */
async function signOut(page: Page, meanwhile?: () => Promise<void>) {
  await page.getByRole('button', { name: 'Your profile' }).click()
  const logOut = page.getByRole('button', { name: 'Log out' })
  await logOut.waitFor()
  await meanwhile?.()
  await logOut.click()
  await page.getByRole('button', { name: 'Yes' }).click()
}
interface Entry {
  path?: string
  status?: number
}

test.describe('with the whole launch splash', () => {
  test.use({ wholeSplash: true })
  test('a newcomer sees the beating heart, then the welcome; at the next start, the sign-in', async ({
    page,
    local,
  }) => {
    // `commit` resolves as soon as the document begins to arrive. Waiting for the load event could
    // let the heart go by before it is looked for.
    await page.goto(local.app, { waitUntil: 'commit' })
    await expect(page.locator('#pre-launch-heart')).toBeVisible()
    await started(page)
    expect(place(page)).toBe('#/welcome')
    // An address that differs in its hash alone does not load the document again, so the reload
    // after it is what makes this a second start.
    await page.goto(`${local.app}/#/`)
    await page.reload()
    await started(page)
    expect(place(page)).toBe('#/login?return=/explorer')
  })
})

test('who signs out stays signed out', async ({ page, context, local }) => {
  // Collecting begins before the first page opens, so that trouble during the start is in the list
  // compared at the end.
  const wrong = troubles(page)
  await local.signIn(context, 'ana')
  await page.goto(local.app)
  await started(page)
  expect(place(page)).toBe('#/explorer')
  await page.reload()
  await started(page)
  // Put there by hand to show that signing out empties this key of sessionStorage as well as the
  // `jwt` in localStorage.
  await page.evaluate(() => sessionStorage.setItem('draftToken', 'x'))
  await signOut(page)
  await expect.poll(() => place(page)).toBe('#/login')
  expect(await stored(page, 'jwt')).toBeNull()
  expect(await page.evaluate(() => sessionStorage.getItem('draftToken'))).toBeNull()

  // A fresh start at a screen for members must end at the sign-in, with that screen kept in
  // `return`.
  await page.goto(`${local.app}/#/explorer`)
  await page.reload()
  await started(page)
  expect(place(page)).toBe('#/login?return=/explorer')
  // The log covers the whole test: one logout request, and no attempt to restore a session, not
  // even by the start that followed the sign-out.
  const asked = (await local.get<Entry[]>('/local/log')).map(entry => entry.path)
  expect(asked.filter(address => address === '/api/auth/logout')).toHaveLength(1)
  expect(asked).not.toContain('/api/auth/restore-session')
  expect(wrong).toEqual([])
})

test('signing out needs no network', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  await page.goto(local.app)
  await started(page)
  // The network goes away when the "Log out" button is already there, so what is tested offline is
  // the signing out and not the way to it.
  await signOut(page, () => context.setOffline(true))
  await expect.poll(() => stored(page, 'jwt')).toBeNull()
  // Read once, without polling: the mark has to be in place by the time the `jwt` is gone.
  expect(await stored(page, 'lu_signed_out')).toBe('1')
})

test('a sign-in elsewhere ends the session here, with everything that belonged to it', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ana')
  await page.goto(local.app)
  await started(page)
  // Three traces to follow through the end of the session: `kept` must stay, `told` is written
  // when `lu:logout` fires, and the open report dialog must close.
  await page.evaluate(() => {
    sessionStorage.setItem('kept', '1')
    window.addEventListener('lu:logout', () => sessionStorage.setItem('told', '1'))
    window.ReportModal!.open({ userId: 102, userNickname: 'ben' })
  })
  await expect(page.getByRole('dialog', { name: 'Report User' })).toBeVisible()
  await local.post('/local/session', { of: 'ana' })
  // The page learns of the new session through a request of its own. The failure is swallowed,
  // because a rejected promise would make `evaluate` throw and end the test here.
  await page.evaluate(() => window.ApiUtils?.get('/api/profile/me').catch(() => {}))
  await expect.poll(() => place(page)).toBe('#/login')
  // Spreading turns the Storage object into a plain one, which can be handed out of the page.
  const left = await page.evaluate(() => ({ ...localStorage }))
  expect(left).not.toHaveProperty('jwt')
  expect(left).not.toHaveProperty('onboarding_completed')
  // `toMatchObject` lets other keys be there; these two have to be.
  expect(await page.evaluate(() => ({ ...sessionStorage }))).toMatchObject({ kept: '1', told: '1' })
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('a phone keeps the tokens when the system clears the web view', async ({ page, context, local }) => {
  // The phone is set up before the page opens, so that the app finds it at its first start.
  const phone = await playPhone(context)
  type Tokens = Record<'access_token' | 'refresh_token', string>
  // The tokens come straight from the server and the context is not signed in with `local.signIn`.
  // What the phone holds is therefore the app's source for the session.
  const { access_token, refresh_token } = await local.post<Tokens>('/local/session', { of: 'ben' })
  // An older version has left them in the plain store.
  phone.preferences.set('jwt', access_token)
  await page.goto(local.app)
  await started(page)
  expect(await stored(page, 'jwt')).toBe(access_token)
  // The token is moved, not copied: it has to turn up in the keychain and be gone from the plain
  // store.
  await expect.poll(() => phone.keychain.get('jwt')).toBe(access_token)
  expect(phone.preferences.has('jwt')).toBe(false)

  await page.evaluate(token => window.AuthUtils?.setRefreshToken(token), refresh_token)
  await expect.poll(() => phone.keychain.get('refresh_token')).toBe(refresh_token)
  // Clearing localStorage does what the system would do to the web view. The keychain lies outside
  // the page, so the next start can take the tokens from there.
  await page.evaluate(() => localStorage.clear())
  await page.reload()
  await started(page)
  // A slow start may have used it, and got a new one.
  expect(await stored(page, 'refresh_token')).toBeTruthy()

  await page.evaluate(() => localStorage.setItem('onboarding_completed', '1'))
  await signOut(page)
  // Comparing the full list of keys catches a token left behind under whatever name. The mark of
  // the migration outlives the sign-out.
  await expect.poll(() => [...phone.keychain.keys()]).toEqual(['_migrated_from_prefs'])
  expect(phone.calls.map(call => call.name)).toContain('CapacitorUpdater.notifyAppReady')
})

test.describe('on an iPhone', () => {
  // Just the user agent is taken from the device, not its viewport or touch settings.
  test.use({ userAgent: devices['iPhone 13'].userAgent, wholeSplash: true })
  test('the heart begins as big as in the phone’s own splash', async ({ page, local }) => {
    await page.goto(local.app, { waitUntil: 'commit' })
    const splash = page.locator('#pre-launch')
    await expect(splash).toHaveClass('pl-ios')
    // A custom property is read back as text, so the last zero counts: `1.055` would not match.
    expect(await splash.evaluate(element => element.style.getPropertyValue('--pl-from'))).toBe('1.0550')
  })
})

test('the first picture has the saved theme and text size', async ({ page, context, local }) => {
  // An init script runs before the page's own scripts, so the settings are already saved when the
  // first picture is drawn.
  await context.addInitScript(() => {
    localStorage.setItem('theme', 'system')
    localStorage.setItem('textScale', 'larger')
  })
  // With the theme on `system`, the `dark` class has to come from this emulated preference.
  await page.emulateMedia({ colorScheme: 'dark' })
  await page.goto(local.app, { waitUntil: 'commit' })
  const root = page.locator('html')
  await expect(root).toHaveClass(/dark/)
  expect(await root.evaluate(element => element.style.getPropertyValue('--lu-root-size'))).toBe('21px')
})

test('the app starts without a shared module that cannot be loaded', async ({ page, local }) => {
  const warnings: string[] = []
  // The listener is attached before the page opens, since the warning comes during the start.
  page.on('console', message => message.type() === 'warning' && warnings.push(message.text()))
  await page.route('**/js/shared/utils/toast.js', route => route.abort())
  await page.goto(local.app)
  await expect.poll(() => place(page)).toBe('#/welcome')
  // The whole filtered list is compared, so a warning about a second module would fail the test
  // too.
  expect(warnings.filter(text => text.startsWith('[Mobile SPA]'))).toEqual([
    '[Mobile SPA] Could not load /js/shared/utils/toast.js — skipping',
  ])
})

test('a session that only the cookie brings back is connected, too', async ({ page, local }) => {
  await page.goto(local.app)
  await started(page)
  const { email, password } = await local.person('ana')
  // Signing in from within the page lets the browser keep the cookie of the answer. Once
  // localStorage is cleared, that cookie is what the next start has to go by.
  await page.evaluate(given => window.AuthUtils!.login(given.email, given.password), { email, password })
  await page.evaluate(() => localStorage.clear())
  await page.reload()
  await isConnected(page)
})

test('what was written without a network goes out with the next start, whichever screen is open', async ({
  page,
  context,
  local,
}) => {
  const { user_id, profile_secure_id } = await local.person('ben')
  await startAs('ana', page, context, local, `/#/chat/${user_id}/${profile_secure_id}?existing=1`)
  await context.setOffline(true)
  const field = page.getByRole('textbox', { name: 'Message' })
  await field.fill('Thought of on the train')
  await field.press('Enter')
  await expect(page.locator('[data-row]', { hasText: 'Thought of on the train' })).toBeVisible()
  // The page closes while still offline, so it has no chance to send the message itself. The words
  // must have been stored where another page of the same context finds them.
  await page.close()
  await context.setOffline(false)
  // This start opens the explorer and not the chat, so the sending cannot depend on the chat
  // screen being shown.
  await start(await context.newPage(), local, '/#/explorer')
  const written = () => local.get<string[]>('/local/messages?of=ben&with=ana')
  await expect.poll(written).toContain('Thought of on the train')
})
