/*
 * Signs people in and out and keeps their sessions going. A sign-in passes the device check, the
 * captcha, the limit on failures and the password; then it either asks for a code or opens a
 * session through signIn. When a code is asked for, the second route finishes the job. Both ways
 * call trust before signIn, so that the device can be recognised next time.
 */
import { refuse, routes } from '../kit.ts'
import { noteActivity } from '../service/account-log.ts'
import { cleanEmail, isPassword } from '../service/accounts.ts'
import { audit } from '../service/audit.ts'
import { spendCaptcha } from '../service/captcha.ts'
import { count, type Limit, rateLimited, waitFor } from '../service/limits.ts'
import { askForCode, checkCode, isTrusted, trust } from '../service/second-factor.ts'
import { readToken, renewSession, restoreSession } from '../sessions.ts'
import { cookieFrom, signIn, signOut } from '../sign-in.ts'

const OPEN = { open: true }

/** Signing in and out, and staying signed in. */
export default routes(on => {
  on.post(
    '/api/auth/login',
    { email: 'text', password: 'text', fingerprint: 'text', turnstile_token: 'text?' },
    ask => {
      const { world, body, header } = ask
      // The same fingerprint has to come in header and body; a mismatch is refused before the
      // captcha token is spent.
      if (header('x-device-fingerprint') !== body.fingerprint)
        throw refuse(422, 'X-Device-Fingerprint and the fingerprint differ')
      if (!['mobile', 'desktop'].includes(header('x-platform') ?? ''))
        throw refuse(422, 'X-Platform is neither mobile nor desktop')
      // Spent before the password is looked at, so an attempt with a wrong password uses the token
      // up too.
      spendCaptcha(world, body.turnstile_token)

      const email = cleanEmail(body.email)
      // Counted by the cleaned address, whether or not anybody has it. Only failures call count:
      // five of them within the limit still get 401, and the next attempt gets 429.
      const limit: Limit = { what: `sign-in ${email}`, most: 5, seconds: 60 }
      const wait = waitFor(world, limit)
      if (wait) throw rateLimited(wait, 'Too many attempts.')
      const person = world.find({ email })
      if (!person || !isPassword(person, body.password)) {
        count(world, limit)
        // Only the log tells the two cases apart; an unknown address and a wrong password get the
        // same answer.
        if (person) noteActivity(ask, person, 'LOGIN_FAIL')
        throw refuse(401, { error: 'invalid_credentials' })
      }
      // Returns without a session: the device isn't trusted until mfa/verify has its code.
      if (person.profile.mfa_enabled && !isTrusted(world, person, body.fingerprint))
        return askForCode(world, person, body.fingerprint)
      trust(world, person, body.fingerprint)
      noteActivity(ask, person, 'LOGIN_SUCCESS')
      return signIn(ask, person)
    },
    OPEN,
  )

  on.post(
    '/api/auth/mfa/verify',
    { pending_id: 'text', code: 'text', fingerprint: 'text' },
    ask => {
      const { world, body } = ask
      // Returns the person the pending sign-in belongs to, so no password is needed a second time.
      const person = checkCode(world, body.pending_id, body.code, body.fingerprint)
      trust(world, person, body.fingerprint)
      noteActivity(ask, person, 'MFA_SUCCESS')
      return signIn(ask, person)
    },
    OPEN,
  )

  on.post(
    '/api/auth/refresh',
    { refresh_token: 'text' },
    ({ world, body }) => renewSession(world, body.refresh_token),
    OPEN,
  )

  on.post('/api/auth/restore-session', {}, ask => restoreSession(ask.world, cookieFrom(ask)), OPEN)

  // Answers everybody: whoever asks wants to be signed out, and is.
  on.post(
    '/api/auth/logout',
    {},
    ask => {
      const token = ask.header('authorization')?.replace(/^Bearer /, '')
      // Has to come before signOut, while the request still stands for a signed-in administrator.
      if (ask.maybeMe?.profile.is_admin) audit(ask.world, ask.maybeMe, 'logout')
      // The token is read only if the request belongs to somebody; otherwise signOut gets no
      // session id from it.
      signOut(ask, ask.maybeMe && readToken(ask.world, token).sessionId)
    },
    OPEN,
  )

  on.get('/api/auth/debug/session-status', ({ me }) => ({ authenticated: true, user_id: me.user_id }))

  on.post('/api/auth/accept-terms', {}, ({ me }) => {
    me.profile.needs_tos_acceptance = false
  })
})
