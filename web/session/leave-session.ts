import { tellSessionEnded, tellSessionEnds } from '#core/page/session-end.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { apiBase } from '../http/api-base.ts'
import { ApiError } from '../http/api-error.ts'
import { askForSignOut } from './api.ts'
import { dropSession } from './start-session.ts'
import { storedToken } from './tokens.ts'

/**
 * Ends whatever session this browser has, also one that only its cookie stands for, and stays on the page: what comes
 * next belongs to somebody else. Rejects when the backend doesn't confirm it; the session then goes on.
 */
export async function leaveSession() {
  const token = storedToken()
  if (token) tellSessionEnds(token)
  const ask = (accessToken: string | null) =>
    askForSignOut(apiBase('local'), accessToken, new AbortController().signal)
  let reply = await ask(token)
  // A token that has run out names no session; the cookie may still stand for one.
  if (token && reply.status === 401) reply = await ask(null)
  // Whoever isn't signed in is refused, and has nothing to leave.
  if (!reply.ok && reply.status !== 401) throw new ApiError('Request failed', { status: reply.status })
  // An earlier sign-out that the backend hasn't heard of would be told later, and end the session that comes next.
  localStorage.removeItem(sessionKeys.signedOut)
  dropSession()
  if (token) tellSessionEnded()
}
