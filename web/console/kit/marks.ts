/**
 * Turns the types and statuses stored with reports into style names, labels and tones. Both
 * lookups accept own keys only, so an odd stored value gets a fallback instead of an inherited
 * member. A type is first reduced to its bare letters; a status must match exactly.
 */
type Tone = 'good' | 'info' | 'warn' | 'high' | 'bad' | 'faint'

/** Which style a report's type has. Older types are written with blanks or underscores. */
export function reportTypeClass(type: string | null | undefined): string {
  // 'No show' and 'no_show' both become 'noshow'.
  const name = (type ?? '').toLowerCase().replace(/[^a-z]/g, '')
  return Object.hasOwn(typeTones, name) ? name : 'other'
}
export const typeTones: Record<string, Tone> = {
  scam: 'bad',
  catfish: 'high',
  harassment: 'bad',
  fakephotos: 'warn',
  noshow: 'info',
  other: 'faint',
}
/**
 * Types without a label here show as they are stored: 'scam' stays 'scam', and null or '' gives
 * 'Other'.
 */
export const typeLabel = (type: string | null | undefined) =>
  ({ fakephotos: 'Fake photos', noshow: 'No-show' })[reportTypeClass(type)] ?? (type || 'Other')

/**
 * Several stored statuses share one style, and statusTones is keyed by that style, not by the
 * stored status.
 */
const statuses: Record<string, { style: string; label: string }> = {
  pending: { style: 'pending', label: 'Pending' },
  reviewed_dismissed: { style: 'dismissed', label: 'Dismissed' },
  reviewed_actioned: { style: 'action_taken', label: 'Actioned' },
  dismissed: { style: 'dismissed', label: 'Dismissed' },
  actioned: { style: 'action_taken', label: 'Actioned' },
  action_taken: { style: 'action_taken', label: 'Actioned' },
}
const knownStatus = (status: string) => (Object.hasOwn(statuses, status) ? statuses[status] : undefined)
/**
 * An unknown status looks pending, though its label shows the stored word.
 */
export const statusClass = (status: string) => knownStatus(status)?.style ?? 'pending'
export const statusLabel = (status: string) => knownStatus(status)?.label ?? status
export const statusTones: Record<string, Tone> = { pending: 'warn', dismissed: 'faint', action_taken: 'good' }

/** Long texts in a narrow place. */
export function truncate(text: string | null | undefined, length: number): string {
  // The sign for an omission comes on top of `length`: 'abcd' cut to 3 gives 'abc…'.
  if (!text) return '—'
  return text.length > length ? `${text.slice(0, length)}…` : text
}
