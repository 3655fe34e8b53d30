import { afterRefusal, detailOf } from '../session/after-refusal.ts'
import { isOver } from '../session/refused-session.ts'
import { storedToken } from '../session/tokens.ts'
import { apiBase } from './api-base.ts'

/** Milliseconds for an answer, for callers that give up by themselves. All others wait as long as the browser does. */
export const PATIENCE = 10_000

type WhenEmpty = Parameters<typeof apiBase>[0]

function send(path: string, init: RequestInit, token: string | null, whenEmpty: WhenEmpty) {
  const headers = new Headers(init.headers)
  if (token && !headers.has('Authorization')) headers.set('Authorization', `Bearer ${token}`)
  // After a step back, a browser takes whatever answer it has kept.
  return fetch(apiBase(whenEmpty) + path, { ...init, headers, cache: 'no-cache' })
}

/**
 * A request that a shared module sends by itself: with the bearer token, but without the offline queue and the time
 * limit of `ApiUtils`. A token that has run out is renewed once; a session that is over stays for others to end.
 */
export async function directRequest(
  path: string,
  init: RequestInit = {},
  whenEmpty: WhenEmpty = 'local',
): Promise<Response> {
  const token = storedToken()
  const reply = await send(path, init, token, whenEmpty)
  if (reply.status !== 401 || !token || isOver(await detailOf(reply.clone()))) return reply
  return (await afterRefusal(token, true)) === 'again' ? send(path, init, storedToken(), whenEmpty) : reply
}

/** The same with something to write, as JSON. */
export const directPost = (path: string, body: unknown): Promise<Response> =>
  directRequest(path, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  })
