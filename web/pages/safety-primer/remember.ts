import { sessionKeys } from '#core/storage/session.ts'

/** Adds a tip to those that this device doesn't show again. A list that can't be read stays as it is. */
export function rememberDismissed(tip: string) {
  try {
    const tips: unknown = JSON.parse(localStorage.getItem(sessionKeys.dismissedTips) ?? '[]')
    if (Array.isArray(tips) && !tips.includes(tip))
      localStorage.setItem(sessionKeys.dismissedTips, JSON.stringify([...tips, tip]))
  } catch {}
}
