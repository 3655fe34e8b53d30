/*
 * Lets people who forgot their password ask for a link and set a new one with it. Asking notes the
 * address and an end time in linkOf; resetting reads that note and clears it. The status route
 * reads the same limit without counting, so a page can show the time left.
 */
import { isEmailAddress } from '#core/signup/email-address.ts'
import { refuse, routes, slot } from '../kit.ts'
import { noteActivity } from '../service/account-log.ts'
import { cleanEmail, setPassword } from '../service/accounts.ts'
import { spendCaptcha } from '../service/captcha.ts'
import { count, type Limit, rateLimited, waitFor } from '../service/limits.ts'
import { checkNewPassword } from '../service/passwords.ts'
import { CODE } from '../service/second-factor.ts'
import { endSessionsOf } from '../sessions.ts'

const OPEN = { open: true }
const HOUR = 3600_000

/**
 * One link a minute for each address. The address is part of the key, so callers must pass it
 * through cleanEmail first, or two spellings would be counted apart.
 */
const limitFor = (email: string): Limit => ({ what: `reset ${email}`, most: 1, seconds: 60 })

/** Who may set a new password with the link last sent. The link's token is the code that everything here uses. */
const linkOf = slot(() => ({ email: '', until: 0 }))

export default routes(on => {
  // The same answer for every address: it does not tell who has an account.
  on.post(
    '/api/auth/forgot-password',
    { email: 'text', turnstile_token: 'text?' },
    ({ world, body }) => {
      spendCaptcha(world, body.turnstile_token)
      const email = cleanEmail(body.email)
      if (!isEmailAddress(email)) throw refuse(422, 'This address looks unfinished.')
      const wait = waitFor(world, limitFor(email))
      if (wait) throw rateLimited(wait, 'We have just sent you a link.')
      // Counted before looking for the account, so that an unknown address meets the same limit as
      // a known one.
      count(world, limitFor(email))
      if (world.find({ email })) Object.assign(linkOf(world), { email, until: world.now() + HOUR })
    },
    OPEN,
  )

  on.get(
    '/api/auth/forgot-password/rate-limit-status',
    ({ world, query }) => {
      const wait = waitFor(world, limitFor(cleanEmail(query.email ?? '')))
      return wait
        ? {
            rate_limited: true,
            ...(rateLimited(wait, 'We have just sent you a link.').body.detail as object),
          }
        : { rate_limited: false, remaining_time: 0, remaining_time_formatted: null }
    },
    { open: true, query: ['email'] },
  )

  on.post(
    '/api/auth/reset-password',
    { token: 'text', new_password: 'text', confirm_password: 'text', turnstile_token: 'text?' },
    ask => {
      const { world, body } = ask
      spendCaptcha(world, body.turnstile_token)
      const link = linkOf(world)
      const person = world.find({ email: link.email })
      // The link is good for less than an hour: at the very moment of until it is already refused.
      // All the reasons give one answer.
      if (body.token !== CODE || !person || link.until <= world.now())
        throw refuse(400, { error: 'invalid_token' })
      // Comes before the link is used up, so a refused password can be corrected with the same
      // link.
      checkNewPassword(body)
      setPassword(person, body.new_password)
      // Whoever knew the old one may be signed in with it.
      endSessionsOf(world, person)
      noteActivity(ask, person, 'PASSWORD_CHANGED')
      // With until at 0 the link has expired, so it works once.
      Object.assign(link, { email: '', until: 0 })
    },
    OPEN,
  )
})
