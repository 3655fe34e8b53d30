/*
 * Keeps the step-up proof in `sessionStorage`, so it ends with the tab. Setting an empty token
 * removes the entry.
 */
import { tabKeys } from '#core/storage/session.ts'

const { adminStepUp } = tabKeys

window.AdminMFA = {
  getSessionToken: () => sessionStorage.getItem(adminStepUp) || null,
  setSessionToken(token) {
    if (token) sessionStorage.setItem(adminStepUp, token)
    else sessionStorage.removeItem(adminStepUp)
  },
  clearSessionToken: () => sessionStorage.removeItem(adminStepUp),
}
