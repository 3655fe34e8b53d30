import { tabKeys } from '#core/storage/session.ts'

/**
 * Signs in whoever has come through the steps, by the cookie that stands for the new account. Somebody without one
 * stays a visitor; nothing is said of it.
 */
export async function takeUpSession() {
  await window.AuthUtils?.initializeAuth()
  // The phone that is bound next is that of the account.
  if (window.AuthUtils?.authed) sessionStorage.removeItem(tabKeys.draftToken)
}
