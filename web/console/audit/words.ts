/*
 * Puts audit entries into words: what was done, its details and its time. Missing values yield a
 * general phrase or an empty text, so the page can show any entry.
 */
import type { AuditDetails } from '#core/records/audit.ts'

/** What stands between who did something and to whom it was done. */
export const ACTION_LABELS: Record<string, string> = {
  dismiss_report: 'dismissed report on',
  review_report: 'reviewed report on',
  suspend_user: 'suspended',
  unsuspend_user: 'unsuspended',
  ban_user: 'permanently banned',
  unban_user: 'lifted ban on',
  review_moderation_flag: 'reviewed moderation flag for',
  update_report: 'updated report on',
  action_taken: 'took action on report for',
  grant_admin: 'granted admin to',
  revoke_admin: 'revoked admin from',
  auto_suspend: 'auto-suspended',
  auto_flag: 'auto-flagged',
  login: 'logged in',
  logout: 'logged out',
}

export function actionLabel(action: string | null | undefined): string {
  if (!action) return 'performed action'
  // Looks at own keys, or an action named `constructor` would yield an inherited function. An
  // unknown `made_up` reads "made up".
  return Object.hasOwn(ACTION_LABELS, action) ? ACTION_LABELS[action]! : action.replaceAll('_', ' ')
}

/** Longest text of details that have no words of their own. */
const LONGEST = 120

/** The details in one line. */
export function formatDetails(details: AuditDetails | null | undefined): string {
  if (!details || typeof details !== 'object') return ''
  const { reason, duration_hours, outcome, category } = details
  const parts = [
    reason && `Reason: ${reason}`,
    duration_hours && `Duration: ${duration_hours}h`,
    outcome && `Outcome: ${outcome}`,
    category && `Category: ${category}`,
  ].filter(Boolean)
  // With no known detail filled in, the raw JSON is shown, cut off even in the middle of a word.
  return parts.join(' · ') || JSON.stringify(details).slice(0, LONGEST)
}

export function formatTimestamp(time: string | null | undefined): string {
  // `new Date(null)` would be the start of 1970; NaN makes the date invalid, and the next line
  // turns that into an empty text.
  const at = new Date(time || Number.NaN)
  if (Number.isNaN(at.getTime())) return ''
  return at.toLocaleString([], { dateStyle: 'medium', timeStyle: 'short' })
}
