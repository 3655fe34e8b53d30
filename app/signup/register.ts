import { isUnclear } from '#core/errors/unclear.ts'
import type { AuthTokenResponse, RegistrationRequest } from '#core/records/auth.ts'
import { registrationKeys } from '#core/storage/registration.ts'
import { isNative } from '../native/phone.ts'
import { endSession } from '../session/end-session.ts'
import { friendlyError, parseRateLimit } from '../session/useApi.ts'
import { signInWithPassword } from '../signin/password.ts'
import { noReply, SignInError } from '../signin/request.ts'
import { startSession } from '../signin/start-session.ts'
import { sendRegistration } from './api.ts'

const unreachable = () => (isNative() ? noReply() : 'Network error. Please try again.')

export type Outcome =
  | { tokens: AuthTokenResponse }
  /** Too many attempts; seconds until the next one, when the backend says. */
  | { pause: number | null }

/** The address whose registration was left without an answer: its account may be there all the same. */
let unanswered = ''

/**
 * Asks the backend for an account. Whatever it refuses is thrown in words for the person. `newCaptcha` gives another
 * token, since each is good for one request.
 */
export async function register(
  request: RegistrationRequest,
  newCaptcha: () => Promise<string>,
  leaving?: AbortSignal,
): Promise<Outcome> {
  // Without a sound origin, the password would go wherever a developer's backend listens.
  const fault = window.AppConfig?.API_CONFIG_ERROR
  if (fault) throw new SignInError(fault)
  const reply = await sendRegistration(request, { leaving, noReply: unreachable() }).catch(error => {
    unanswered = request.email
    throw error
  })
  if (isUnclear(reply)) unanswered = request.email
  const own =
    reply.status === 409 && unanswered === request.email && (await signInTo(request, newCaptcha, leaving))
  if (own) return own
  const body = await reply.json().catch(cause => {
    // The account is there, whatever came with the answer.
    if (reply.ok) return {}
    throw new SignInError(unreachable(), { cause })
  })
  if (reply.ok) return { tokens: body ?? {} }
  const limit = parseRateLimit(reply.status, body)
  if (limit) return { pause: limit.retryAfterSeconds }
  throw new SignInError(friendlyError(body, 'Registration failed. Please try again.'))
}

/** The session of an account that the first try has opened. Nothing when it is another one: the password tells. */
async function signInTo(
  { email, password }: RegistrationRequest,
  newCaptcha: () => Promise<string>,
  leaving?: AbortSignal,
): Promise<Outcome | undefined> {
  const captcha = await newCaptcha()
  try {
    const outcome = await signInWithPassword({ email, password, captcha }, leaving)
    return 'pendingId' in outcome ? undefined : outcome
  } catch (error) {
    // Without an answer, the next try finds out.
    if (!(error instanceof SignInError) || error.cause) throw error
    // The code for the address comes next anyway.
    if (error.code === 'email_not_verified') return { tokens: {} }
  }
}

/** Begins the new person's session, on a phone that somebody else may have used before. */
export function welcome(tokens: AuthTokenResponse, birthday: string): void {
  endSession('backend')
  if (tokens.access_token) startSession(tokens)
  else window.dispatchEvent(new CustomEvent('lu:login-success'))
  localStorage.setItem(registrationKeys.birthday, birthday)
}
