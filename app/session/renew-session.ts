import { sessionKeys } from '#core/storage/session.ts'
import { within } from '#core/time/within.ts'
import { checkAuth } from './check-auth.ts'

/** Milliseconds to wait for the answer. */
const PATIENCE = 6000

/**
 * Asks for a new access token. True when the session goes on: with the new token, or without one as long as the
 * backend can't be asked, since only a refusal ends a session.
 */
export async function renewSession(patience = PATIENCE): Promise<boolean> {
  const { ApiUtils, AuthUtils } = window
  // Without a refresh token, the backend's cookie may still stand for the session.
  const { accessToken, refreshToken } = sessionKeys
  if (!ApiUtils || ![accessToken, refreshToken].some(key => localStorage.getItem(key))) return false
  const began = Date.now()
  const renewed = await within(
    patience,
    ApiUtils.refreshToken().catch(() => false),
  )
  checkAuth()
  return renewed !== false || (AuthUtils?._unansweredAt ?? 0) >= began
}
