import { sessionKeys, tabKeys } from '#core/storage/session.ts'
import { apiBase } from '#web/http/api-base.ts'
import { askForSession } from '#web/session/api.ts'
import { startSession } from '#web/session/start-session.ts'
import { keepToken, samePerson, storedToken } from '#web/session/tokens.ts'

/**
 * Signs in whoever has come through the steps, by the cookie that stands for the new account. Somebody without one
 * stays a visitor; nothing is said of it.
 */
export async function takeUpSession() {
  const { AuthUtils } = window
  if (!AuthUtils) return
  try {
    await AuthUtils.initializeAuth()
    if (!AuthUtils.authed) await restore()
  } catch {
    // The page leads on without a session, too.
  }
  // The phone that is bound next is that of the account.
  if (AuthUtils.authed) sessionStorage.removeItem(tabKeys.draftToken)
}

async function restore() {
  const reply = await askForSession(apiBase('local'))
  const { access_token } = reply.ok ? await reply.json() : {}
  if (!access_token) return
  const before = storedToken()
  // What the registration has kept for the same person's profile stays.
  if (!before || !samePerson(before, access_token)) return startSession(access_token)
  keepToken(sessionKeys.accessToken, access_token)
  window.AuthUtils!.authed = true
}
