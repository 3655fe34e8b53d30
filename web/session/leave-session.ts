import { endSession } from '#core/page/end-session.ts'
import { apiBase } from '../http/api-base.ts'
import { ApiError } from '../http/api-error.ts'
import { askForSignOut } from './api.ts'
import { storedToken } from './tokens.ts'

/**
 * Ends whatever session this browser has, also one that only its cookie stands for, and stays on the page: what comes
 * next belongs to somebody else. Rejects when the backend doesn't confirm it; the session then goes on.
 */
export async function leaveSession() {
  const token = storedToken()
  const ask = (accessToken: string | null) =>
    askForSignOut(apiBase('local'), accessToken, new AbortController().signal)
  let reply = await ask(token)
  // A token that has run out names no session; the cookie may still stand for one.
  if (token && reply.status === 401) reply = await ask(null)
  // Whoever isn't signed in is refused, and has nothing to leave.
  if (!reply.ok && reply.status !== 401) throw new ApiError('Request failed', { status: reply.status })
  endSession('confirmed')
}
