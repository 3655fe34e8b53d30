/*
 * Signs in through outside providers, in a browser by way of a popup and on a phone by way of
 * native calls that playPhone answers. Each test presses a provider's button, plays the person's
 * choice, and then looks at the route, the alert and the stored keys. Keys beginning with oauth_
 * belong to a sign-in still under way and must be gone when it ends, while a jwt means that
 * somebody is signed in.
 */
import type { BrowserContext, Page } from '@playwright/test'
import { expect, type Local, test, troubles } from '../../kit/fixtures.ts'
import { place } from '../../kit/page-state.ts'
import { playPhone } from '../../kit/phone.ts'

const stored = (page: Page) => page.evaluate(() => Object.keys(localStorage))
const handoff = (keys: string[]) => keys.filter(key => key.startsWith('oauth_'))

async function openLogin(page: Page, local: Local) {
  await page.addInitScript(() => localStorage.setItem('lu_launched_before', '1'))
  await page.goto(`${local.app}/#/login`)
  // The typed address serves as a marker: finding it again after a refusal shows that the form was
  // kept and not built anew.
  await page.getByLabel('Email').fill('typed@lumora.example')
}
const press = (page: Page, provider: string) =>
  page.getByRole('button', { name: provider, exact: true }).click()

test.describe('in a browser, a window shows the provider’s page', () => {
  /** Presses the button and chooses somebody in the window that opens. */
  async function choose(page: Page, provider: string, who: string) {
    // The wait is set up before the press because the popup event could otherwise pass unheard.
    // The wait for its closing precedes the click on the link for the same reason.
    const opened = page.waitForEvent('popup')
    await press(page, provider)
    const popup = await opened
    const closed = popup.waitForEvent('close')
    await popup.getByRole('link', { name: who }).click()
    await closed
  }

  test('and the app goes on by itself', async ({ page, local }) => {
    await openLogin(page, local)
    const wrong = troubles(page)
    await choose(page, 'Google', 'ana@lumora.example')
    await expect.poll(() => place(page)).toBe('#/explorer')
    await expect(page.getByText('Signed in as ana@lumora.example')).toBeVisible()
    expect(handoff(await stored(page))).toEqual([])
    expect(wrong).toEqual([])
  })

  test('a refusal and a second factor come back to where the sign-in began', async ({ page, local }) => {
    await openLogin(page, local)
    await choose(page, 'Apple', 'Cancel')
    await expect(page.getByRole('alert')).toContainText('You declined the sign-in request.')
    await expect(page.getByLabel('Email')).toHaveValue('typed@lumora.example')
    await choose(page, 'Google', 'otto@lumora.example')
    await expect
      .poll(() => place(page))
      .toMatch(/^#\/verify-mfa\?pending_id=[^&]+&email=otto@lumora.example$/)
    // The first factor alone must not leave a session behind; the pending_id in the address is all
    // that carries the sign-in on.
    expect(await stored(page)).not.toContain('jwt')
  })

  test('nothing opens while the provider cannot be used', async ({ page, local }) => {
    await openLogin(page, local)
    // Plants the answer to the authorize request, which the app makes before it opens any window.
    // The detail may be plain text or an object with an error code, and the two calls below cover
    // both.
    const refuse = (status: number, detail: unknown) =>
      local.post('/local/reply', {
        method: 'GET',
        path: '/api/auth/facebook/authorize',
        status,
        body: { detail },
      })
    await refuse(503, 'off')
    await press(page, 'Facebook')
    await expect(page.getByRole('alert')).toContainText("Facebook Sign In isn't available yet.")
    await refuse(429, { error: 'rate_limited', remaining_time: 40 })
    await press(page, 'Facebook')
    await expect(page.getByText('Too many attempts')).toBeVisible()
    expect(handoff(await stored(page))).toEqual([])
    // Only the test's own page is left in the context, so neither refusal has left a popup open.
    expect(page.context().pages()).toHaveLength(1)
  })

  test('nobody else can slip a sign-in in', async ({ page, local }) => {
    // This is a real session of another person, so the message below cannot be refused for a bad
    // token; what gives it away is its state.
    const { access_token } = await local.post<{ access_token: string }>('/local/session', { of: 'ben' })
    await openLogin(page, local)
    const opened = page.waitForEvent('popup')
    await press(page, 'Google')
    // Once the provider's page shows its heading, a sign-in is truly under way, and the app has a
    // state to compare the message with.
    await (await opened).getByRole('heading').waitFor()
    await page.evaluate(token => {
      window.postMessage({ type: 'oauth-success', access_token: token, state: '0'.repeat(32) }, '*')
    }, access_token)
    await expect(page.getByRole('alert')).toContainText('OAuth state mismatch')
    expect(await stored(page)).not.toContain('jwt')
  })
})

test.describe('on a phone', () => {
  /** What the provider's page does with somebody's choice: leads back to the app, by its own scheme. */
  async function chooseAt(address: string, who: string): Promise<string> {
    const port = new URL(address).port
    // Redirects are not followed, because the test needs their location headers: the first leads
    // to the provider's page, and the last uses the app's own scheme, which fetch cannot open.
    const ask = (path: string) => fetch(new URL(path, `http://127.0.0.1:${port}`), { redirect: 'manual' })
    const { pathname, search } = new URL(address)
    const start = await ask(pathname + search)
    const html = await (await ask(start.headers.get('location')!)).text()
    // Cuts the page at its links and takes the first piece that contains the wanted text, such as
    // "Cancel" or "mia@", then reads the address from that piece.
    const link = html
      .split('<a ')
      .find(part => part.includes(who))!
      .match(/href="([^"]+)"/)![1]!
    // In HTML the ampersands of an address are escaped. Left that way, the # in the escape would
    // begin a fragment, and every parameter after it would be missing from the request.
    return (await ask(link.replaceAll('&#38;', '&'))).headers.get('location')!
  }
  /** Otherwise the build would miss the address of a real backend. */
  const knowBackend = (context: BrowserContext) =>
    context.addInitScript(() => {
      // The empty setter swallows whatever the page assigns to this name later; a plain value
      // would simply be overwritten.
      Object.defineProperty(window, '__LU_API_CONFIG_ERROR__', { get: () => '', set: () => {} })
    })

  test('Android comes back from its browser by a link', async ({ page, context, local }) => {
    const phone = await playPhone(context, 'android')
    await knowBackend(context)
    await openLogin(page, local)
    let count = 0
    // Waits for exactly one more Browser.open than the last time and returns the newest address.
    // The first call expects one and the second two, so the second cannot pick up the address of
    // the cancelled attempt.
    const opened = async () => {
      const pages = () => phone.calls.filter(({ name }) => name === 'Browser.open')
      await expect.poll(pages).toHaveLength(++count)
      return pages().at(-1)!.options.url!
    }
    const follow = (url: string) => phone.emit(page, 'App', 'appUrlOpen', { url })

    await press(page, 'Google')
    await follow(await chooseAt(await opened(), 'Cancel'))
    await expect(page.getByRole('alert')).toContainText('You declined the sign-in request.')
    await expect(page.getByLabel('Email')).toHaveValue('typed@lumora.example')

    await press(page, 'Google')
    const link = await chooseAt(await opened(), 'mia@')
    // Somebody else's link in between changes nothing.
    await follow(link.replace(/state=\w/, 'state=x'))
    // The link before had the first character of its state replaced. It must not use up the
    // attempt, or the right link would now come too late.
    await follow(link)
    await expect.poll(() => place(page)).toBe('#/explorer')
    expect(phone.calls.map(call => call.name)).toContain('Browser.close')
    await expect.poll(() => phone.keychain.has('jwt')).toBe(true)
  })

  test('the keyboard leaves in sight what has the focus', async ({ page, context, local }) => {
    await playPhone(context)
    await page.setViewportSize({ width: 375, height: 667 })
    await openLogin(page, local)
    const lowest = page.getByRole('link', { name: 'Create New Account' })
    await lowest.focus()
    await page.evaluate(() =>
      window.dispatchEvent(Object.assign(new Event('keyboardWillShow'), { keyboardHeight: 290 })),
    )
    const bottom = () => lowest.evaluate(element => element.getBoundingClientRect().bottom)
    // The keyboard covers 290 of the 667 pixels, so the lower edge of the focused link may lie at
    // most 377 pixels from the top.
    await expect.poll(bottom).toBeLessThanOrEqual(667 - 290)
  })

  test('an iPhone has a window of its own for it, and Apple’s dialog', async ({ page, context, local }) => {
    // The fake window reads this at each call: while it is empty the person closes the window, and
    // once it is set the same fake completes the sign-in.
    let who = ''
    await playPhone(context, 'ios', {
      WebAuthSession: {
        async start({ url }) {
          if (!who) throw { code: 'USER_CANCELLED', message: 'The operation was ended' }
          return { callbackUrl: await chooseAt(url!, who) }
        },
      },
      SignInWithApple: {
        async authorize() {
          const { identity_token } = await local.post<{ identity_token: string }>('/local/apple-identity', {
            email: 'otto@lumora.example',
          })
          return { response: { identityToken: identity_token, givenName: 'Otto', familyName: null } }
        },
      },
    })
    await knowBackend(context)
    await openLogin(page, local)
    await press(page, 'Google')
    // Closing the window is a choice and no failure, so the handoff is cleared and no alert
    // appears.
    await expect.poll(async () => handoff(await stored(page))).toEqual([])
    await expect(page.getByRole('alert')).toHaveCount(0)

    await press(page, 'Apple')
    await expect.poll(() => place(page)).toMatch(/^#\/verify-mfa\?pending_id=.+&email=otto@lumora.example$/)
    // Leaves the code screen for the sign-in, where the provider buttons are.
    await page.goBack()
    who = 'ana@'
    await press(page, 'Google')
    await expect.poll(() => place(page)).toBe('#/explorer')
  })
})
