import { sessionKeys } from '#core/storage/session.ts'

/** The header has a sign for it, on every page. */
export function tellStealth(active: boolean) {
  localStorage.setItem(sessionKeys.stealthMode, String(active))
  window.dispatchEvent(new CustomEvent('stealth-mode-changed', { detail: { active } }))
}
