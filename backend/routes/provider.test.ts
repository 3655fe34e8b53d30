// @vitest-environment node
import { expect, test } from 'vitest'
import { cookieOf } from '../sessions.ts'
import { newBackend } from '../testing.ts'

/**
 * 32 characters, compared later to see that the value comes back unchanged.
 */
const state = 'ab'.repeat(16)

/** Goes the whole way round: from our page to the provider's, choosing somebody there, and back. */
async function roundTrip(provider: string, query: string, choice: string, headers = {}) {
  const { ask } = await newBackend()
  const start = await ask('GET', `/api/auth/${provider}/authorize${query}`, undefined, { headers })
  const page = await ask('GET', start.headers.get('location')!)
  const links = [...(page.body as string).matchAll(/<a[^>]*href="([^"]+)"[^>]*>([\s\S]*?)<\/a>/g)]
  // The page writes some characters of its links as numeric entities, which a browser would
  // decode: &#38; becomes &, for instance. Without this the callback would get a garbled query.
  const link = links
    .find(([, , label]) => label!.includes(choice))![1]!
    .replace(/&#(\d+);/g, (_, n) => String.fromCharCode(n))
  const back = (await ask('GET', link)).headers.get('location')!
  // The same link a second time: the kept start was used up by the first visit, so this shows what
  // a repeated callback gets.
  const again = (await ask('GET', link)).headers.get('location')!
  return { ask, back, again }
}

test('a phone gets its tokens by the scheme of the app, with its own state and challenge', async () => {
  const query = `?platform=mobile&state=${state}&code_challenge=c&code_challenge_method=S256`
  const { ask, back, again } = await roundTrip('google', query, 'ana@')
  const address = new URL(back)
  expect(address.protocol + address.host).toBe('lumora:oauth-callback')
  expect(address.searchParams.get('state')).toBe(state)
  expect(address.searchParams.get('code_challenge')).toBe('c')
  // The token has to work, not just be there.
  const me = await ask('GET', '/api/profile/me', undefined, { as: address.searchParams.get('token')! })
  expect(me.body.nick_name).toBe('Ana')
  expect(again).toContain('reason=invalid_state')
})

// Each row holds the provider, the query of the start, a piece of the label to choose, and how the
// final address must begin. Otto's rows end at the code page, in its three forms for a tab, a
// popup and a phone.
test.each([
  ['google', '', 'mia@', 'http://localhost:5173/auth/oauth-callback/#token='],
  ['google', '', 'otto@', 'http://localhost:5173/register/verify-mfa/?pending_id='],
  ['google', '', 'Cancel', 'http://localhost:5173/auth/oauth-callback/?status=error&reason=access_denied'],
  ['google', '', 'cleo@', 'http://localhost:5173/auth/oauth-callback/?status=error&reason=email_conflict'],
  ['facebook', `?state=${state}`, 'otto@', 'http://localhost:5173/#/verify-mfa?pending_id='],
  ['apple', '?platform=mobile', 'otto@', 'lumora://oauth-mfa?pending_id='],
])('%s%s, choosing %s, ends at the page that asked', async (provider, query, choice, end) => {
  // The referer tells the backend which local page asked, and so where to return.
  const { back } = await roundTrip(provider, query, choice, { referer: 'http://localhost:5173/auth/login/' })
  // Only the beginning is compared, because the ids and tokens after it are not known beforehand.
  expect(back.slice(0, end.length)).toBe(end)
})

test('tokens never go to a page of another machine', async () => {
  // A foreign referer is ignored, and the way back leads to the site's own address.
  const { back } = await roundTrip('google', '', 'ana@', { referer: 'https://evil.example/' })
  expect(back).toMatch(/^http:\/\/site\.localhost\//)
})

test('somebody new gets an account that still has everything before it', async () => {
  const { ask, back } = await roundTrip('apple', '', 'Somebody new')
  // For the site the result stands behind the #, not in the query.
  const token = new URLSearchParams(back.split('#')[1]).get('token')!
  const { body } = await ask('GET', '/api/profile/me', undefined, { as: token })
  expect(body).toMatchObject({ needs_tos_acceptance: true, onboarding_completed: false, has_password: false })
})

test('an account of a provider belongs to one person at a time, who signs in with it', async () => {
  const { backend, ask, tokenOf } = await newBackend()
  const as = await tokenOf('ana')
  // Ana's token begins the link, but the callback is visited without it: there, only a cookie in
  // the headers can tell whose browser it is.
  async function link(choice: string, headers = {}) {
    const { body } = await ask('GET', '/api/account/oauth/google/authorize', undefined, { as })
    // The authorize address is absolute, while ask is given paths here, so the origin is cut off.
    const page = await ask('GET', body.authorize_url.replace(/^https?:\/\/[^/]+/, ''))
    const row = (page.body as string).split('<a ').find(part => part.includes(choice))!
    const address = row.match(/href="([^"]+)"/)![1]!.replace(/&#(\d+);/g, (_, n) => String.fromCharCode(n))
    return (await ask('GET', address, undefined, { headers })).headers.get('location')
  }
  // Ana may have sent Ben on, whose browser this is.
  await tokenOf('ben')
  const ben = backend.world.find({ nickname: 'ben' })!
  const cookie = `lu_refresh_site_localhost=${cookieOf(backend.world, ben)}`
  // Ben's cookie stops the link before anything is stored, which is why the same account can still
  // be linked two steps below.
  expect(await link('cleo@', { cookie })).toMatch(/\/account\/\?link_error=access_denied$/)
  // Mia's account already belongs to somebody else.
  expect(await link('mia@')).toMatch(/\/account\/\?link_error=google_already_linked$/)
  expect(await link('cleo@')).toMatch(/\/account\/\?linked=google$/)
  // Unlinking must show in the profile, too.
  await ask('DELETE', '/api/account/oauth/google', undefined, { as })
  expect((await ask('GET', '/api/profile/me', undefined, { as })).body.has_google_linked).toBe(false)
})
