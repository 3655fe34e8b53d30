/*
 * Runs sign-in through a provider, and the linking of a provider's account to an existing one. An
 * authorize route keeps a start and sends the browser to the provider page with its request
 * number; the callback takes that start back and decides by it where to go. A start with linksTo
 * ends at the account page, any other in tokens, a request for a code, or a reason for failure.
 * The native Apple route skips this round trip.
 */
import { type Ask, Refusal, refuse, routes } from '../kit.ts'
import { providerPage } from '../provider-page.ts'
import {
  accountFor,
  isProvider,
  keepStart,
  type Linkable,
  linkAccount,
  type Start,
  takeStart,
  unlinkAccount,
  vouch,
} from '../service/provider.ts'
import { askForCode } from '../service/second-factor.ts'
import { readCookie } from '../sessions.ts'
import { cookieFrom, signIn } from '../sign-in.ts'
import type { Person } from '../world.ts'

const AUTHORIZE = ['platform', 'state', 'code_challenge', 'code_challenge_method']

const providerIn = ({ params }: Pick<Ask, 'params'>) => {
  if (!isProvider(params.provider)) throw refuse(404, 'Not Found')
  return params.provider
}

/**
 * Apple can be used to sign in but not be linked, so the account routes answer 404 for it.
 */
const linkableIn = (ask: Pick<Ask, 'params'>): Linkable => {
  const provider = providerIn(ask)
  if (provider === 'apple') throw refuse(404, 'Not Found')
  return provider
}

/** The address that ends a provider sign-in, for a phone, a popup window of the app, or a tab of the site. */
const ways = {
  // Browsers don't send what follows the # to a server, so on the site the tokens stay out of
  // requests for the page. The phone's app reads them from the query.
  done: ({ phone, origin }: Start, result: URLSearchParams) =>
    phone ? `lumora://oauth-callback?${result}` : `${origin}/auth/oauth-callback/#${result}`,
  // Off the phone, a state marks the popup and leads to the /#/ address; without one the tab gets
  // the plain page.
  code: ({ phone, origin, state }: Start, result: URLSearchParams) => {
    if (phone) return `lumora://oauth-mfa?${result}`
    return state ? `${origin}/#/verify-mfa?${result}` : `${origin}/register/verify-mfa/?${result}`
  },
  failed: ({ phone, origin }: Start, reason: string) =>
    phone
      ? `lumora://oauth-error?message=${reason}`
      : `${origin}/auth/oauth-callback/?status=error&reason=${reason}`,
}

/** Whether this browser is signed in as somebody else. */
function isOfAnother(ask: Pick<Ask, 'world' | 'http' | 'origin'>, me: Person) {
  try {
    return readCookie(ask.world, cookieFrom(ask)) !== me
  } catch {
    // No readable cookie means that nobody else is known to be signed in here, so the link may go
    // on.
    return false
  }
}

/** What the account page is told of a link that has been tried. */
function linkResult(ask: Pick<Ask, 'world' | 'query' | 'params' | 'http' | 'origin'>, me: Person) {
  // Outside the try on purpose: an unknown provider gets a plain 404, not a link_error on the
  // account page.
  const provider = linkableIn(ask)
  try {
    // Somebody may have begun it and sent this person on: their Google would open the other one's account from now on.
    if (ask.query.error || isOfAnother(ask, me)) throw refuse(403, 'access_denied')
    linkAccount(ask.world, provider, ask.query.code, me)
    return new URLSearchParams({ linked: provider })
  } catch (error) {
    // Only refusals become a message for the page; other errors are thrown on, so that they aren't
    // mistaken for a failed link.
    if (!(error instanceof Refusal)) throw error
    return new URLSearchParams({ link_error: String(error.body.detail) })
  }
}

/** Signing in through Google, Facebook or Apple, whose own pages are played by one of ours. */
export default routes(on => {
  on.get(
    '/api/auth/:provider/authorize',
    ask => {
      const { world, query, origin, http } = ask
      const provider = providerIn(ask)
      const { platform, state, code_challenge, code_challenge_method } = query
      if (platform && platform !== 'mobile') throw refuse(422, 'platform is "mobile" or absent')
      // A challenge needs its method named as S256; without a challenge the method is not looked
      // at.
      if (code_challenge && code_challenge_method !== 'S256')
        throw refuse(422, 'code_challenge_method is not S256')
      // All that the callback needs later is kept here under the request number, since the
      // provider's page hands back only that number with a code or an error.
      const request = keepStart(world, { provider, origin, phone: !!platform, state, code_challenge })
      return http.redirect(`/local/provider/${provider}?request=${request}`)
    },
    { open: true, query: AUTHORIZE },
  )

  on.get(
    '/local/provider/:provider',
    ask => ask.http.html(providerPage(ask.world, providerIn(ask), ask.query.request ?? '')),
    { open: true, query: ['request'] },
  )

  on.get(
    '/api/auth/:provider/callback',
    ask => {
      const { world, query, http, origin } = ask
      const provider = providerIn(ask)
      const start = takeStart(world, query.request)
      // Also true when there is no start at all, as for an unknown or already used number. The
      // origin then comes from this request, the only one known.
      if (start?.provider !== provider)
        return http.redirect(ways.failed({ provider, origin, phone: false }, 'invalid_state'))
      // The person comes from the start, because this open route has no session to tell. The
      // origin is replaced as well, so that the cookie is looked up for the page where the link
      // began.
      if (start.linksTo)
        return http.redirect(
          `${start.origin}/account/?${linkResult({ ...ask, origin: start.origin }, start.linksTo)}`,
        )
      if (query.error) return http.redirect(ways.failed(start, 'access_denied'))
      try {
        const person = accountFor(world, provider, query.code)
        // Hands the state back to whoever sent one, and the challenge to phones only. Missing
        // values add no parameter, rather than the text "undefined".
        const echo = {
          ...(start.state && { state: start.state }),
          ...(start.phone && start.code_challenge && { code_challenge: start.code_challenge }),
        }
        // With a second factor no tokens are made yet; the code page gets a pending id instead.
        if (person.profile.mfa_enabled) {
          const { pending_id, email } = askForCode(world, person)
          return http.redirect(ways.code(start, new URLSearchParams({ pending_id, email, ...echo })))
        }
        // Signs in for the origin where the start was made, which may differ from that of the
        // callback.
        const { access_token, refresh_token } = signIn({ world, http, origin: start.origin }, person)
        const result = new URLSearchParams({ token: access_token, refresh_token, ...echo })
        return http.redirect(ways.done(start, result))
      } catch (error) {
        if (!(error instanceof Refusal)) throw error
        // A 409 is told apart so that the page can explain the conflict; other refusals share one
        // reason.
        return http.redirect(ways.failed(start, error.status === 409 ? 'email_conflict' : 'provider_error'))
      }
    },
    { open: true, query: ['request', 'code', 'error'] },
  )

  on.get('/api/account/oauth/:provider/authorize', ask => {
    const { world, me, origin, http } = ask
    const provider = linkableIn(ask)
    // linksTo is what makes the callback link instead of sign in.
    const request = keepStart(world, { provider, origin, phone: false, linksTo: me })
    const address = new URL(`/local/provider/${provider}?request=${request}`, http.req.url)
    return { authorize_url: address.href }
  })
  on.delete('/api/account/oauth/:provider', ask => {
    const provider = linkableIn(ask)
    const { profile } = ask.me
    // The last way to sign in must not be removed: without a password, Google can go only while
    // Facebook is linked, and the other way round.
    const other = provider === 'google' ? profile.has_facebook_linked : profile.has_google_linked
    if (profile.has_password === false && !other)
      throw refuse(400, 'Set a password first: you sign in with this account only.')
    unlinkAccount(ask.world, provider, ask.me)
  })

  on.post(
    '/api/auth/oauth/apple/native',
    { identity_token: 'text', full_name: 'text?' },
    ask => {
      // The app brings the identity token itself, so there is no start to take, and accountFor
      // gets the token where the callback passes a code.
      const person = accountFor(ask.world, 'apple', ask.body.identity_token, ask.body.full_name)
      return person.profile.mfa_enabled
        ? askForCode(ask.world, person, ask.header('x-device-fingerprint'))
        : signIn(ask, person)
    },
    { open: true },
  )

  // What Apple's dialog on a phone would hand to the app.
  on.post(
    '/local/apple-identity',
    { email: 'text' },
    ({ body }) => ({ identity_token: vouch('apple', body.email) }),
    { open: true },
  )
})
