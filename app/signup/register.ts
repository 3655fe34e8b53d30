import { endSession } from '#core/page/end-session.ts'
import type { AuthTokenResponse, RegistrationRequest } from '#core/records/auth.ts'
import { openAccount } from '#core/signup/own-account.ts'
import { registrationKeys } from '#core/storage/registration.ts'
import { isNative } from '../native/phone.ts'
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
  const { email, password } = request
  const opened = await openAccount<Outcome>(
    email,
    () => ask(request, leaving),
    async () => {
      const outcome = await signInWithPassword({ email, password, captcha: await newCaptcha() }, leaving)
      return 'pendingId' in outcome ? undefined : outcome
    },
  )
  // The code for the address comes next anyway.
  return opened ?? { tokens: {} }
}

async function ask(request: RegistrationRequest, leaving?: AbortSignal): Promise<Outcome> {
  const reply = await sendRegistration(request, { leaving, noReply: unreachable() })
  const { ok, status } = reply
  const body = await reply.json().catch(cause => {
    // The account is there, whatever came with the answer.
    if (ok) return {}
    throw Object.assign(new SignInError(unreachable(), { cause }), { status })
  })
  if (ok) return { tokens: body ?? {} }
  const limit = parseRateLimit(status, body)
  if (limit) return { pause: limit.retryAfterSeconds }
  const text = friendlyError(body, 'Registration failed. Please try again.')
  throw Object.assign(new SignInError(text), { status })
}

/** Begins the new person's session, on a phone that somebody else may have used before. */
export function welcome(tokens: AuthTokenResponse, birthday: string): void {
  endSession('refused')
  if (tokens.access_token) startSession(tokens)
  else window.dispatchEvent(new CustomEvent('lu:login-success'))
  localStorage.setItem(registrationKeys.birthday, birthday)
}
