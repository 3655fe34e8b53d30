import { shortText } from '#core/errors/short-text.ts'
import { isUnclear, unclearOr } from '#core/errors/unclear.ts'
import type { Way } from '#core/page/service.ts'
import { ApiError, signInNeeded } from '#web/http/api-error.ts'
import { directRequest } from '#web/http/direct.ts'
import { isUnanswered } from '#web/session/renew.ts'
import { samePerson, storedToken } from '#web/session/tokens.ts'

type Method = 'GET' | 'POST' | 'PUT' | 'DELETE'

const send = (method: Method, path: string, body?: unknown) =>
  directRequest(path, {
    method,
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  })

async function refusalOf(reply: Response): Promise<ApiError> {
  // One that can't be read isn't the backend's: whatever comes of it counts as a bad connection.
  const { detail } = Object(await reply.json())
  return new ApiError('Refused', { status: reply.status, detail })
}

/** For a request of the session with that `token` that was refused with 401: the way to the sign-in begins. */
export function goToSignIn(token: string | null, began: number) {
  // The session may still be good, and what was typed stays.
  if (isUnanswered(began)) throw new Error('The session could not be renewed')
  const { ApiUtils } = window
  if (!ApiUtils?._redirecting && samePerson(token, storedToken())) ApiUtils?._handleAuthFailure()
}

/**
 * Asks the backend for what somebody does in their settings or with their account. A refusal becomes an error with its
 * `detail`. Where the session is over, the way to the sign-in has begun by the time this rejects.
 */
export async function ask(method: Method, path: string, body?: unknown): Promise<Response> {
  const token = storedToken()
  const began = Date.now()
  const reply = await send(method, path, body)
  if (reply.ok) return reply
  if (reply.status !== 401) throw await refusalOf(reply)
  goToSignIn(token, began)
  throw signInNeeded()
}

/** The same for a request whose refusals all stay on the page: 401 may speak of the password that came with it. */
export async function askToStay(method: Method, path: string, body?: unknown): Promise<Response> {
  const reply = await send(method, path, body)
  if (!reply.ok) throw await refusalOf(reply)
  return reply
}

/** What was taken is taken, whatever comes with it. */
const taken = (reply: Response) => reply.json().catch(() => null)
const wayOf = (send: typeof ask): Way => ({
  get: async path => (await send('GET', path)).json(),
  post: async (path, body) => taken(await send('POST', path, body)),
  put: async (path, body) => taken(await send('PUT', path, body)),
  del: async path => taken(await send('DELETE', path)),
})
/** Both for functions that app and site share. */
export const forms = wayOf(ask)
export const formsToStay = wayOf(askToStay)

/** For what was only to be read, so that it doesn't matter whether the request arrived. */
export const UNREACHABLE = 'Network error. Please try again.'

/** What to tell about a failed request; nothing to somebody who is on the way to the sign-in. */
export function failureText(
  error: unknown,
  refused: string,
  unreachable = unclearOr(error, UNREACHABLE),
): string {
  if (isUnclear(error) || !(error instanceof ApiError)) return unreachable
  return error.status ? shortText(error.detail, refused) : ''
}
