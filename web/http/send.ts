import type { RequestOptions } from '#core/globals/session.ts'
import { apiBase } from './api-base.ts'
import { ApiError } from './api-error.ts'
import { fetchWithin, TimedOut } from './fetch-within.ts'

/** What differs between plain requests and uploads. */
export interface Manner {
  /** Milliseconds until the call is given up, where the caller doesn't say. */
  limit: number
  timeoutMessage: string
}

/** What a call ends with that the backend left without an answer. */
export const noAnswer = ({ timeoutMessage }: Manner) => new ApiError(timeoutMessage, { isTimeout: true })

/** Sends one request to the backend, with cookies and the given token. */
export async function send(
  endpoint: string,
  { timeoutMs, ...options }: RequestOptions,
  token: string | null,
  manner: Manner,
): Promise<Response> {
  const address = endpoint.startsWith('http') ? endpoint : apiBase('keep') + endpoint
  const headers = new Headers(options.headers)
  // A form writes its own type, with the boundary between its parts.
  if (!(options.body instanceof FormData) && !headers.has('Content-Type'))
    headers.set('Content-Type', 'application/json')
  if (token && isOurs(address) && !headers.has('Authorization'))
    headers.set('Authorization', `Bearer ${token}`)
  try {
    return await fetchWithin(Number.isFinite(timeoutMs) ? timeoutMs! : manner.limit, address, {
      ...options,
      headers,
      credentials: 'include',
      // After a step back, a browser takes whatever answer it has kept.
      cache: 'no-cache',
    })
  } catch (error) {
    throw error instanceof TimedOut ? noAnswer(manner) : error
  }
}

/** Only the backend and the page's own origin may see the token. */
function isOurs(address: string): boolean {
  const originOf = (some: string) => new URL(some, location.href).origin
  return [location.origin, originOf(apiBase('keep'))].includes(originOf(address))
}
