import type { ApiErrorShape, RequestOptions } from '#core/globals/session.ts'
import type { service, Way } from '#core/page/service.ts'
import { within } from '#core/time/within.ts'
import { afterRefusal, detailOf } from '../session/after-refusal.ts'
import { isOver } from '../session/end-warning.ts'
import { storedToken } from '../session/tokens.ts'
import { apiBase } from './api-base.ts'

/** Milliseconds for an answer. */
const PATIENCE = 10_000

/** What it fails with is no `ApiError`: each script would bring along the words of that one. */
const failure = (fields: Partial<ApiErrorShape>) => Object.assign(new Error(), fields)

async function send(path: string, init: RequestInit, token: string | null) {
  // Nothing leaves the device then, and nobody has to ask whether it arrived.
  if (!navigator.onLine) throw failure({ isOffline: true })
  const headers = new Headers(init.headers)
  if (token && !headers.has('Authorization')) headers.set('Authorization', `Bearer ${token}`)
  // After a step back, a browser takes whatever answer it has kept.
  return fetch(apiBase('local') + path, { credentials: 'include', ...init, headers, cache: 'no-cache' })
}

/**
 * A request that a shared module sends by itself: with the bearer token, but without the offline queue and the time
 * limit of `ApiUtils`. A token that has run out is renewed once; a session that is over stays for others to end.
 */
export async function directRequest(path: string, init: RequestInit = {}): Promise<Response> {
  const token = storedToken()
  const reply = await send(path, init, token)
  if (reply.status !== 401 || !token || isOver(await detailOf(reply.clone()))) return reply
  return (await afterRefusal(token, true)) === 'again' ? send(path, init, storedToken()) : reply
}

async function bodyOf<Reply>(asked: Promise<Response>): Promise<Reply> {
  const reply = await asked
  if (reply.ok) return reply.json()
  const { detail, message } = Object(await reply.json().catch(() => null))
  throw failure({ status: reply.status, detail: detail ?? message })
}
async function answerTo<Reply>(asked: Promise<Response>, { timeoutMs = PATIENCE }: RequestOptions = {}) {
  const body = await within(timeoutMs, bodyOf<Reply>(asked))
  if (body === undefined) throw failure({ isTimeout: true })
  return body
}
function write<Reply>(method: string, path: string, body?: unknown, options?: RequestOptions) {
  const headers = { 'Content-Type': 'application/json' }
  return answerTo<Reply>(directRequest(path, { method, headers, body: JSON.stringify(body) }), options)
}
/** The same for functions that app and site share. What it writes goes out now or not at all. */
export const direct: Way & Pick<typeof service, 'upload'> = {
  get: (path, options) => answerTo(directRequest(path), options),
  post: (path, body, options) => write('POST', path, body, options),
  put: (path, body, options) => write('PUT', path, body, options),
  del: (path, options) => write('DELETE', path, undefined, options),
  upload: (path, body) => answerTo(directRequest(path, { method: 'POST', body }), { timeoutMs: 60_000 }),
}

/** For what is open to everybody: without a token, none that has run out is refused. */
export const openly: Pick<Way, 'get'> = {
  get: path => answerTo(fetch(apiBase('local') + path)),
}
