/*
 * Opens accounts and confirms their email addresses. Registering checks the form, creates the
 * person, starts a code and signs them in; the other two routes start a further code or redeem
 * one. All three share a map of expiry times and a limit on codes, both keyed by the address, so
 * each handler runs cleanEmail before it touches them.
 */
import { ADULT, ageOf, readBirthday } from '#core/signup/birthday.ts'
import { isEmailAddress } from '#core/signup/email-address.ts'
import { refuse, routes, slot } from '../kit.ts'
import { cleanEmail, openAccount } from '../service/accounts.ts'
import { spendCaptcha } from '../service/captcha.ts'
import { count, type Limit, rateLimited, waitFor } from '../service/limits.ts'
import { brokenRules } from '../service/passwords.ts'
import { CODE } from '../service/second-factor.ts'
import { award } from '../service/trust.ts'
import { signIn } from '../sign-in.ts'
import type { World } from '../world.ts'

const OPEN = { open: true }
const VALID_MS = 10 * 60_000

/**
 * The address is part of the key, so one person's wait doesn't hold up another's.
 */
const limitFor = (email: string): Limit => ({ what: `mail code ${email}`, most: 1, seconds: 60 })

/** Until when the code that was mailed to an address is good. */
const codesOf = slot(() => new Map<string, number>())
/**
 * A further code overwrites the expiry, so the ten minutes begin again. The address must already
 * be cleaned, or verify-email would look under another key.
 */
function mailCode(world: World, email: string) {
  count(world, limitFor(email))
  codesOf(world).set(email, world.now() + VALID_MS)
}

/** New accounts, and the code that confirms their address. */
export default routes(on => {
  on.post(
    '/api/auth/register',
    {
      nickname: 'text',
      email: 'text',
      password: 'text',
      birthday: 'text',
      tos_accepted: 'flag?',
      turnstile_token: 'text?',
    },
    ask => {
      const { world, body } = ask
      spendCaptcha(world, body.turnstile_token)
      const name = body.nickname.trim()
      const email = cleanEmail(body.email)
      // Blanks at the ends don't count: " A " has length 1 and is refused.
      if (name.length < 2 || name.length > 100) throw refuse(422, 'Please tell us your name.')
      if (!isEmailAddress(email))
        throw refuse(422, [{ loc: ['body', 'email'], msg: 'This address looks unfinished.' }])
      const born = readBirthday(body.birthday)
      // A birthday that can't be read gets the same answer as an age below ADULT.
      if (!born || ageOf(born, new Date(world.now())) < ADULT)
        throw refuse(400, { reason: 'underage', detail: 'You must be at least 18 years old to join.' })
      if (body.tos_accepted === false) throw refuse(400, 'Please agree to our terms first.')
      const messages = brokenRules(body.password)
      if (messages.length) throw refuse(422, { error: 'password_validation', messages })

      // The name is already trimmed, so the first part is never empty: "Lea Sommer" gives the
      // nickname "Lea".
      const person = openAccount(world, email, { nick_name: name.split(/\s+/)[0], full_name: name })
      person.password = body.password
      mailCode(world, email)
      return signIn(ask, person)
    },
    OPEN,
  )

  // The same answer for every address: it does not tell who has an account.
  on.post(
    '/api/auth/send-verification',
    { email: 'text' },
    ({ world, body }) => {
      const email = cleanEmail(body.email)
      if (!isEmailAddress(email)) throw refuse(422, 'This address looks unfinished.')
      // Has to be asked before mailCode counts this request, which would otherwise be held back by
      // itself.
      const wait = waitFor(world, limitFor(email))
      if (wait) throw rateLimited(wait, 'We have just sent you a code.')
      mailCode(world, email)
    },
    OPEN,
  )

  on.post(
    '/api/auth/verify-email',
    { email: 'text', code: 'text' },
    ({ world, body }) => {
      const email = cleanEmail(body.email)
      const person = world.find({ email })
      // A missing entry counts as 0 and so as expired. Unknown address, wrong code, used code and
      // late code therefore look alike from outside.
      if (!person || body.code !== CODE || (codesOf(world).get(email) ?? 0) <= world.now())
        throw refuse(400, 'This code is wrong or too old.')
      // Deleted before the next check, so the code is used up even if the address was confirmed
      // earlier.
      codesOf(world).delete(email)
      // Confirming again succeeds quietly but doesn't award the 5 points a second time.
      if (person.profile.email_verified) return
      person.profile.email_verified = true
      award(world, person, 5, 'email_verified')
    },
    OPEN,
  )
})
