/*
 * Drives signing in through a browser: the form, the provider's callback page, its popup, the
 * second factor and the forgotten password. A test brings the browser into some state, acts on the
 * page, and then judges the address it ends at, what web storage holds or which requests the local
 * service recorded. The service is steered from here too, with sessions made for a person, replies
 * prepared for a path and a clock put ahead. Opening, typing and submitting are separate steps, so
 * that a reply can be prepared or a session ended between them.
 */
import type { Page } from '@playwright/test'
import { expect, type Local, test, troubles } from '../../kit/fixtures.ts'
import { isConnected, place } from '../../kit/page-state.ts'

const emailField = (page: Page) => page.getByLabel('Email')
const submit = (page: Page) => page.getByRole('button', { name: 'Sign In', exact: true })
const alert = (page: Page) => page.getByRole('alert')
/**
 * The spread makes a plain copy that can leave the browser. A key that is not stored reads as
 * undefined here, not as null.
 */
const stored = (page: Page) => page.evaluate(() => ({ ...localStorage }) as Record<string, string>)
/**
 * Reads the uid from the token's middle part without checking the signature. A missing token
 * passes through as undefined, so a comparison fails instead of the parsing.
 */
const userIn = (token: string | undefined) => token && JSON.parse(atob(token.split('.')[1]!)).uid

const asked = (local: Local, path: string) => local.asked<Record<string, string | null>>(path)

/** Opens the sign-in page and types somebody's name and password. */
async function typeAs(page: Page, local: Local, nickname: string, query = '') {
  // The query follows the slash as it is, so it has to bring its own question mark.
  await page.goto(`${local.site}/auth/login/${query}`)
  await typeHere(page, nickname)
}
/**
 * Works on the form that is already open. Loading the address again would lose the one the browser
 * was led to when a session ended.
 */
async function typeHere(page: Page, nickname: string) {
  await emailField(page).fill(`${nickname}@lumora.example`)
  await page.getByLabel('Password', { exact: true }).fill('lumora-demo')
}

test('a sign-in leads to the wanted page and leaves nothing of the last person', async ({ page, local }) => {
  // Storage belongs to an origin, so a page of the site has to be open before anything can be
  // planted in it.
  await page.goto(local.site)
  const { access_token } = await local.post<{ access_token: string }>('/local/session', { of: 'ben' })
  await page.evaluate(token => {
    const left = [
      'refresh_token',
      'userNickname',
      'lu_header_avatar',
      'lu_stealth_mode',
      'onboarding_completed',
    ]
    for (const key of left) localStorage.setItem(key, 'of ben')
    localStorage.setItem('jwt', token)
    // The theme is the one planted entry that has to survive the change of person.
    localStorage.setItem('theme', 'dark')
    sessionStorage.setItem('draftToken', 'of ben')
  }, access_token)

  // The page itself would begin to remember things of hers.
  await page.route(
    url => url.pathname === '/messages',
    route => route.fulfill({ contentType: 'text/html', body: '' }),
  )
  // Ben's token is still stored, and a signed-in browser is otherwise sent home, as the end of
  // this test shows. Only the first question mark starts the query; the second belongs to the
  // value, so the wanted page is /messages?with=1.
  await typeAs(page, local, 'ana', '?force=true&return=/messages?with=1')
  await page.getByLabel('Password', { exact: true }).press('Enter')
  await page.waitForURL(`${local.site}/messages?with=1`)
  // The token differs from run to run and is judged by its uid. The rest is compared as a whole,
  // so a single leftover key fails the test.
  const { jwt, ...others } = await stored(page)
  expect(userIn(jwt)).toBe(101)
  expect(others).toEqual({ theme: 'dark', lu_consent_version: '1.0' })
  expect(await page.evaluate(() => sessionStorage.length)).toBe(0)
  const [request] = await asked(local, '/api/auth/login')
  expect(request!.body.turnstile_token).toMatch(/^local-/)

  // Whoever is signed in has no business here.
  await page.goto(`${local.site}/auth/login/?return=/messages`)
  await page.waitForURL('**/home/')
})

test('the way back to where a session ended is for its owner only', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  const { profile_secure_id } = await local.person('ben')
  const chat = `${local.site}/messages/?with=${profile_secure_id}`
  // Ana has to come first: her round ends with her signed in again, which is the state the second
  // round starts from. Cleo's round would leave the wrong person behind.
  for (const [nickname, destination] of Object.entries({ ana: chat, cleo: `${local.site}/home/` })) {
    await page.goto(chat)
    await isConnected(page)
    // A second session of the same person ends the one in the browser, which is why the page is
    // connected first.
    await local.post('/local/session', { of: 'ana' })
    await expect(page.getByText('you logged in from another device')).toBeVisible()
    await typeHere(page, nickname)
    await submit(page).click()
    await page.waitForURL(destination)
  }
})

test('an address elsewhere is not followed after a sign-in', async ({ page, local }) => {
  // Two leading slashes look like a local path, but a browser resolves them to another host. A
  // check for one leading slash would let this through.
  await typeAs(page, local, 'ana', '?return=//elsewhere.example')
  await submit(page).click()
  await page.waitForURL(`${local.site}/home/`)
})

test('every refusal keeps what was typed and asks the captcha anew', async ({ page, local }) => {
  await typeAs(page, local, 'ana')
  // A prepared reply answers one request. The last submit of this test gets through because none
  // is left.
  const refuse = (status: number, body: unknown) =>
    local.post('/local/reply', { method: 'POST', path: '/api/auth/login', status, body })
  const says = async (text: string) => {
    await submit(page).click()
    await expect(alert(page)).toContainText(text)
    await expect(page.getByLabel('Password', { exact: true })).toHaveValue('lumora-demo')
    // Closed by hand, so that the next round cannot find the alert of this one.
    await alert(page).getByRole('button', { name: 'Close' }).click()
  }
  await refuse(401, { detail: { error: 'invalid_credentials' } })
  await says('Invalid email or password')
  await refuse(429, { detail: { error: 'too_many_attempts' } })
  await says('Too many failed login attempts. Please try again in 1 hour.')
  const { access_token } = await local.post<{ access_token: string }>('/local/session', { of: 'ben' })
  // The reply contradicts itself: the token is ben's, while 101 is ana's id. Even with status 200
  // it must not be stored.
  await refuse(200, { access_token, user_id: 101 })
  await says('Authentication error. Please try again.')
  expect((await stored(page)).jwt).toBeUndefined()

  await submit(page).click()
  await page.waitForURL('**/home/')
  const tokens = (await asked(local, '/api/auth/login')).map(({ body }) => body.turnstile_token)
  // Three refusals and one success make four requests. A captcha token used twice would leave only
  // three in the set.
  expect(new Set(tokens).size).toBe(4)
})

test('a second factor is asked for before anything is stored', async ({ page, local }) => {
  await typeAs(page, local, 'otto')
  await submit(page).click()
  // The pending id varies, so one or more characters up to the next ampersand will do. The end is
  // anchored: nothing may follow the address.
  await page.waitForURL(/\/register\/verify-mfa\/\?pending_id=[^&]+&email=otto%40lumora\.example$/)
  expect((await stored(page)).jwt).toBeUndefined()
})

test('the sign-in page says why the last session ended', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/scam-education/?from=mail#top`)
  // Whoever reads the page is told; what a page asks for while it loads can be refused too early for that.
  await page.waitForLoadState('networkidle')
  await local.post('/local/session', { of: 'ana' })
  // Not awaited: its refusal leads away from this page.
  await page.evaluate(() => void window.ApiUtils!.get('/api/profile/me').catch(() => {}))
  await page.waitForURL('**/auth/login/**')
  await expect(page.getByRole('status')).toContainText('you logged in from another device')
  await page.reload()
  // Shows that the page has come back. Without this wait, the count of zero below could be met by
  // a page still empty.
  await expect(submit(page)).toBeVisible()
  await expect(page.getByRole('status')).toHaveCount(0)
})

test('a provider signs people in, newcomers go on with their first steps', async ({ page, local }) => {
  const google = page.getByRole('button', { name: 'Google' })
  await page.goto(`${local.site}/auth/login/?return=/messages`)
  await local.post('/local/reply', { method: 'GET', path: '/api/auth/google/authorize', status: 503 })
  await google.click()
  await expect(page.getByText("Google Sign In isn't available yet.")).toBeVisible()

  // The prepared 503 is used up, so this click reaches the provider's page with its links.
  await google.click()
  await page.getByRole('link', { name: 'Cancel' }).click()
  await expect(alert(page)).toContainText('You declined the sign-in request.')
  await page.getByRole('button', { name: 'Try again' }).click()

  await google.click()
  await page.getByRole('link', { name: 'Somebody new' }).click()
  // A newcomer goes to the first steps, although the address asked for /messages.
  await page.waitForURL('**/onboarding')
  const { jwt, refresh_token, onboarding_needed } = await stored(page)
  expect([!!jwt, !!refresh_token, onboarding_needed]).toEqual([true, true, '1'])
  // The tokens are not in the history.
  await page.goBack()
  expect(page.url()).not.toContain('token')
})

test('a prepared link does not replace somebody’s session', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  const { access_token } = await local.post<{ access_token: string }>('/local/session', { of: 'ben' })
  // The token is a valid one of ben's, but no provider sign-in was begun in this browser, and the
  // link has no state.
  await page.goto(`${local.site}/auth/oauth-callback/#token=${access_token}&refresh_token=r`)
  await expect(alert(page)).toContainText('The sign-in session expired.')
  expect(userIn((await stored(page)).jwt)).toBe(101)
  expect(place(page)).toBe('')
})

test('a prepared link signs no visitor in to somebody else’s account', async ({ page, local }) => {
  const { access_token } = await local.post<{ access_token: string }>('/local/session', { of: 'ben' })
  await page.goto(`${local.site}/auth/oauth-callback/#token=${access_token}&refresh_token=r`)
  await expect(alert(page)).toContainText('The sign-in session expired.')
  expect((await stored(page)).jwt).toBeUndefined()
})

test('a popup hands its tokens over and keeps nothing', async ({ page, local }) => {
  await page.goto(local.site)
  const open = (address: string) =>
    page.evaluate(
      async to =>
        new Promise(resolve => {
          // Listens before the popup opens, so that a quick answer is not missed. With once, the
          // second call gets its own message and not a listener left from the first.
          window.addEventListener('message', event => resolve(event.data), { once: true })
          window.open(to)
        }),
      `/auth/oauth-callback/${address}`,
    )
  // The wait begins before the popup is opened; started afterwards, it could miss the event.
  const popup = page.waitForEvent('popup')
  // The state has to come back decoded, s%2B1 as s+1, and a refresh token that is not in the
  // address is handed over as null.
  expect(await open('#token=t&state=s%2B1')).toEqual({
    type: 'oauth-success',
    access_token: 't',
    refresh_token: null,
    state: 's+1',
  })
  await (await popup).waitForEvent('close')
  expect((await stored(page)).jwt).toBeUndefined()
  // A reason the page does not know gets the general message and is not shown itself.
  expect(await open('?status=error&reason=unheard-of')).toEqual({
    type: 'oauth-error',
    message: 'Something went wrong while communicating with the sign-in provider. Please try again.',
  })
})

test('a forgotten password ends with a link on its way', async ({ page, context, local }) => {
  await page.goto(`${local.site}/auth/login/`)
  await page.getByRole('link', { name: 'Forgot Password?' }).click()
  const send = page.getByRole('button', { name: 'Send reset link' })
  await expect(page.getByText('Checked')).toBeVisible()
  await emailField(page).fill('ana')
  await send.click()
  await expect(alert(page)).toContainText('This address looks unfinished.')
  await expect(page.getByText('Checked')).toBeVisible()

  await context.setOffline(true)
  // The plus sign is the point: unescaped in a query it would be read as a space. It has to arrive
  // as %2B in the address and as a plain plus in storage.
  await emailField(page).fill('ana+1@lumora.example')
  await send.click()
  await expect(alert(page)).toContainText('Network error. Please check your connection and try again.')
  await context.setOffline(false)
  // Sent again without typing, so the address must have outlived the network error.
  await send.click()
  await page.waitForURL('**/password-reset/confirmation/?email=ana%2B1%40lumora.example')
  expect(await page.evaluate(() => sessionStorage.password_reset_email)).toBe('ana+1@lumora.example')
})

test('the page has one address and a theme switch of its own, also when it was swapped in', async ({
  page,
  local,
}) => {
  const wrong = troubles(page)
  const root = page.locator('html')
  const press = () => page.getByRole('button', { name: 'Switch between light and dark' }).click()
  await page.goto(`${local.site}/auth/login/index?return=/messages`)
  await page.waitForURL(`${local.site}/auth/login/?return=/messages`)
  await press()
  await expect(root).toHaveClass('dark')
  // Swaps the view without a load, so the window keeps what the first page set up. If one press
  // then switched twice, the page would stay dark.
  await page.evaluate(() => window.NavigationUtils!.loadView!('/password-reset/forgot/'))
  await expect(page.getByRole('heading', { name: 'Forgot your password?' })).toBeVisible()
  await press()
  await expect(root).not.toHaveClass('dark')
  expect(wrong).toEqual([])
})

test('a session outlives its access token on an open page', async ({ page, local }) => {
  await typeAs(page, local, 'ana')
  await submit(page).click()
  await page.waitForURL(`${local.site}/home/`)
  await page.goto(local.site)
  // Puts the service 16 × 60 000 = 960 000 ms ahead, sixteen minutes, while the page stays open
  // with its old token.
  await local.post('/local/clock', { ahead_ms: 16 * 60_000 })
  const ask = () => page.evaluate(() => window.ApiUtils!.get<{ user_id: number }>('/api/profile/me'))
  // Both requests leave together with the same outdated token. Renewing it for one must not spoil
  // the other.
  expect((await Promise.all([ask(), ask()])).map(profile => profile.user_id)).toEqual([101, 101])
})
