/*
 * Leads a visitor from an empty draft to an account. Starting gives a token that names the draft
 * in later paths; step 1 stores an email and a password, a code is sent to the phone, and
 * confirming it opens the account and signs the person in. The order is kept by the draft itself:
 * the phone routes refuse one without an email. Drafts are held per world, and the routes are open
 * because nobody has a session yet.
 */
import { isEmailAddress } from '#core/signup/email-address.ts'
import { type Ask, refuse, routes, slot } from '../kit.ts'
import { cleanEmail, openAccount } from '../service/accounts.ts'
import { spendCaptcha } from '../service/captcha.ts'
import { brokenRules } from '../service/passwords.ts'
import { bindPhone, sendPhoneCode, takePhoneCode } from '../service/phone-codes.ts'
import { signIn } from '../sign-in.ts'
import type { Person } from '../world.ts'

const OPEN = { open: true }

/** What somebody has said of themselves before there is an account. */
interface Draft {
  email: string
  password: string
  /** Once the phone was confirmed. */
  person?: Person
}
/**
 * Keyed by draft token. The stored objects are changed in place, so no route after the start has
 * to set them again.
 */
const draftsOf = slot(() => new Map<string, Draft>())

function draftIn({ world, params }: Pick<Ask, 'world' | 'params'>): Draft {
  const draft = draftsOf(world).get(params.draft ?? '')
  if (!draft) throw refuse(404, 'This sign-up has ended. Please begin again.')
  return draft
}
/**
 * Guards both phone routes: an unknown draft gives 404, one that has not been through step 1 gives
 * 409.
 */
function filledDraftIn(ask: Pick<Ask, 'world' | 'params'>): Draft {
  const draft = draftIn(ask)
  if (!draft.email) throw refuse(409, 'Your email address is missing. Please begin again.')
  return draft
}

/** The site's way to join in steps: the account comes with the first thing that is confirmed, the phone. */
export default routes(on => {
  on.post(
    '/api/auth/verify-turnstile',
    { token: 'text', email: 'text' },
    ({ world, body }) => spendCaptcha(world, body.token),
    OPEN,
  )

  on.post(
    '/api/auth/draft/start',
    {},
    ({ world }) => {
      const draft_token = crypto.randomUUID()
      draftsOf(world).set(draft_token, { email: '', password: '' })
      return { draft_token }
    },
    OPEN,
  )

  on.patch(
    '/api/auth/draft/:draft',
    { step: 'number', data: 'record' },
    ask => {
      const { step, data } = ask.body
      const { email, password } = data
      if (step !== 1 || typeof email !== 'string' || typeof password !== 'string')
        throw refuse(422, 'step 1 has an email and a password')
      // The cleaned address is used for the check, the search and the draft alike, so the address
      // that was found to be free is the one the account gets.
      const address = cleanEmail(email)
      if (!isEmailAddress(address)) throw refuse(422, 'This address looks unfinished.')
      if (ask.world.find({ email: address })) throw refuse(409, 'This address already has an account.')
      // Only the first broken rule is told, even if the password breaks several.
      const [broken] = brokenRules(password)
      if (broken) throw refuse(422, `This password is too easy to guess. ${broken}`)
      // Runs after all the checks, so a refused step leaves the draft as it was. Email and
      // password are replaced together when the step is repeated.
      Object.assign(draftIn(ask), { email: address, password })
    },
    OPEN,
  )

  on.post(
    '/api/auth/draft/:draft/send-phone-otp',
    { country: 'text', phone: 'text' },
    ask => {
      // Called for its refusal alone: no code goes out for a draft without an email.
      filledDraftIn(ask)
      sendPhoneCode(ask.world, ask.body)
    },
    OPEN,
  )

  // Gives no tokens: the cookie stands for the new account until the last step asks for its session.
  on.post(
    '/api/auth/draft/:draft/verify-phone-otp',
    { country: 'text', phone: 'text', code: 'text' },
    ask => {
      const { world } = ask
      const draft = filledDraftIn(ask)
      // Must come before the account is opened: a wrong code ends the request here, and no account
      // arises from an unconfirmed phone.
      const phone = takePhoneCode(world, ask.body)
      draft.person ??= openAccount(world, draft.email, { nick_name: draft.email.split('@')[0]! })
      // Set on each confirmation, so a password changed in the draft meanwhile reaches the account
      // as well.
      draft.person.password = draft.password
      bindPhone(world, draft.person, phone)
      signIn(ask, draft.person)
    },
    OPEN,
  )
})
