import { storedToken } from '../session/tokens.ts'
import { apiBase } from './api-base.ts'

/**
 * A request that a shared module sends by itself: with the bearer token, but without the offline queue, the token
 * refresh and the time limit of `ApiUtils`.
 */
export function directRequest(path: string, init: RequestInit = {}): Promise<Response> {
  const headers = new Headers(init.headers)
  const token = storedToken()
  if (token) headers.set('Authorization', `Bearer ${token}`)
  return fetch(apiBase('local') + path, { ...init, headers })
}

/** The same with something to write, as JSON. */
export const directPost = (path: string, body: unknown): Promise<Response> =>
  directRequest(path, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  })
