/**
 * Translates severities and statuses into tones, icons and colours for the dashboard. Tones and
 * icons are looked up in lower case, so "WARN" and "warn" look alike, and missing or unknown words
 * get a neutral look instead of an error.
 */
const severities = new Map([
  ['critical', 'bad'],
  ['high', 'high'],
  ['medium', 'warn'],
  ['low', 'info'],
  ['info', undefined],
] as const)
const statuses = new Map([
  ['pass', { tone: 'good', icon: 'check_circle', colour: '#059669' }],
  ['warn', { tone: 'warn', icon: 'warning', colour: '#d97706' }],
  ['fail', { tone: 'bad', icon: 'error', colour: '#dc2626' }],
] as const)

export function severityTone(severity?: string | null) {
  const known = severity?.toLowerCase() as 'low'
  // Asks has first, because "info" is known yet has no tone: it gives undefined, whereas an
  // unknown word or null gives "faint".
  return severities.has(known) ? severities.get(known) : 'faint'
}
const look = (status?: string | null) => statuses.get(status?.toLowerCase() as 'pass')
export const statusTone = (status?: string | null) => look(status)?.tone ?? 'faint'
export const statusIcon = (status?: string | null) => look(status)?.icon ?? 'help'
/** The ring takes the words as they are, without regard to what else could be meant. */
export const ringColour = (status?: string | null) =>
  statuses.get(status as 'pass')?.colour ?? 'var(--lu-shape)'
