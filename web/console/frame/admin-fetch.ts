import { friendlyDetail } from '#core/errors/friendly-error.ts'
import type { AdminFetchErrorShape } from '#core/globals/console.ts'
import { plain } from '#core/text/plain.ts'
import { ApiError } from '#web/http/api-error.ts'
import { directRequest } from '#web/http/direct.ts'
import { detailOf } from '#web/session/after-refusal.ts'
import { isUnanswered } from '#web/session/renew.ts'
import { samePerson, storedToken } from '#web/session/tokens.ts'

/** Milliseconds that the backend has to answer: a lost connection must not keep a page busy for ever. */
const LIMIT = 30_000

export class AdminFetchError extends Error implements AdminFetchErrorShape {
  declare detail?: unknown
  declare rawDetail?: unknown

  constructor(
    readonly status: number,
    body: unknown,
  ) {
    const { detail } = Object(body) as { detail?: unknown }
    super(friendlyDetail(detail) || `Error ${status}`)
    if (detail !== undefined) this.detail = this.rawDetail = detail
  }
}

/** A console request as it stands, whatever its status. */
export async function send(path: string, options: RequestInit = {}): Promise<Response> {
  const headers = new Headers(options.headers)
  if (!headers.has('Content-Type')) headers.set('Content-Type', 'application/json')
  const limit = AbortSignal.timeout(LIMIT)
  try {
    return await directRequest(path, { signal: limit, ...options, headers })
  } catch (error) {
    throw limit.aborted ? new ApiError('No answer came in time.', { isTimeout: true }) : error
  }
}

export const refusalOf = async (reply: Response): Promise<AdminFetchError> =>
  new AdminFetchError(reply.status, await reply.json().catch(() => null))

/** The session is over, or its owner is no administrator any more. */
async function leave(reply: Response, token: string | null): Promise<never> {
  if (reply.status === 403 || !window.ApiUtils) location.href = `${location.origin}/auth/login/`
  // It isn't for an answer to an earlier session to end the present one.
  else if (samePerson(token, storedToken())) window.ApiUtils._handleAuthFailure(await detailOf(reply))
  throw new Error('Unauthorized')
}

/** Otherwise, what was refused was refused for itself. */
async function isAdmin() {
  const me = await window.ProfileCache?.getProfile({ forceRefresh: true, skipAuthRedirect: true })
  return me?.is_admin === true
}

/** The reply to a console request, if it is a good one. */
export async function goodReply(ask: () => Promise<Response>): Promise<Response> {
  const began = Date.now()
  const token = storedToken()
  const reply = await ask()
  // The session may still be good: only its renewal got no answer.
  if (reply.status === 401 && isUnanswered(began)) throw new Error('The session could not be renewed')
  if (reply.status === 401 || (reply.status === 403 && !(await isAdmin()))) return leave(reply, token)
  if (!reply.ok) throw await refusalOf(reply)
  return reply
}

/** Names and reports come from people who may want to be misread. */
const readable = (_: string, value: unknown) => (typeof value === 'string' ? plain(value) : value)

export async function adminFetch<T>(path: string, options?: RequestInit): Promise<T> {
  const reply = await goodReply(() => send(path, options))
  // What was done without a word back is done.
  return JSON.parse((await reply.text()) || '{}', readable)
}
