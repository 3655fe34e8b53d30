import { sessionKeys } from '#core/storage/session.ts'
import { sendDismissedTip } from '#core/tips/api.ts'

/** The page's own set of dismissed tips; the first reader takes it from local storage. */
export function dismissedTips(): Set<string> {
  window._educationDismissed ??= new Set(stored())
  return window._educationDismissed
}

function stored(): string[] {
  try {
    const keys: unknown = JSON.parse(localStorage.getItem(sessionKeys.dismissedTips) ?? '[]')
    return Array.isArray(keys) ? keys : []
  } catch {
    return []
  }
}

/** Remembers a dismissal on the page and on the device. */
export function storeDismissed(key: string) {
  const tips = dismissedTips().add(key)
  try {
    localStorage.setItem(sessionKeys.dismissedTips, JSON.stringify([...tips]))
  } catch {}
}

/** The same, and with the service. No failure concerns the reader. */
export function keepDismissed(key: string) {
  storeDismissed(key)
  sendDismissedTip(key).catch(() => {})
}
