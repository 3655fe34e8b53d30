/** What a score of 0 to 100 means. */
const tiers = [
  { tier: 'healthy', from: 80, colour: '#22c55e', label: 'Healthy' },
  { tier: 'watch', from: 60, colour: '#3b82f6', label: 'Watch' },
  { tier: 'at_risk', from: 40, colour: '#eab308', label: 'At Risk' },
] as const
/**
 * Stands outside the list as what remains when no tier fits, so scores below 0 and NaN end here
 * too.
 */
const critical = { tier: 'critical', from: 0, colour: '#ef4444', label: 'Critical' } as const
/**
 * Takes the first tier that fits, so the list must run from high to low: 79.5 misses 80 and is
 * `watch`.
 */
export const tierOf = (score: number) => tiers.find(({ from }) => score >= from) ?? critical

export const CATEGORY_ICONS: Record<string, string> = {
  'deps-python': 'inventory_2',
  'deps-node': 'inventory_2',
  secrets: 'key',
  'rate-limits': 'speed',
  injection: 'code_off',
  xss: 'html',
  headers: 'http',
  'mobile-manifest': 'phone_iphone',
}
/**
 * Only the table's own keys count; any other category gets the shield.
 */
export const categoryIcon = (category: string) =>
  Object.hasOwn(CATEGORY_ICONS, category) ? CATEGORY_ICONS[category]! : 'shield'

/** A word that is known, however it is written; else the one that stands for all others. */
const known =
  <Word extends string>(otherwise: Word, ...words: Word[]) =>
  (given: string | null | undefined): Word =>
    words.find(word => word === given?.toLowerCase()) ?? otherwise

/**
 * `HIGH` gives `high`; null or a word not listed gives `info`.
 */
export const severityPillClass = known('info', 'critical', 'high', 'medium', 'low')
export const statusPillClass = known('warn', 'pass', 'fail')
export const platformPillClass = known('all', 'backend', 'web', 'mobile')

/**
 * Has a tone for each word `severityPillClass` can return, so a new word there needs one here.
 */
export const severityTones = {
  critical: 'bad',
  high: 'high',
  medium: 'warn',
  low: 'info',
  info: 'faint',
} as const
/**
 * Matches the words of `statusPillClass` in the same way.
 */
export const statusTones = { pass: 'good', warn: 'warn', fail: 'bad' } as const
