/*
 * Sorts live sessions under the filter chips and names their format, with both paths reading it
 * through `formatOf` so that a missing one counts as solo.
 */
import type { LiveFormat, LiveSession } from '../records/live.ts'

type Formatted = Pick<LiveSession, 'format' | 'max_guests'>

/** The chips above the list, in their order. */
export const formatFilters = {
  all: { label: 'All', icon: 'apps' },
  solo: { label: 'Solo', icon: 'person' },
  multi: { label: 'Group', icon: 'celebration' },
  audio: { label: 'Audio', icon: 'graphic_eq' },
  date: { label: '1:1', icon: 'favorite' },
} as const
export type FormatFilter = keyof typeof formatFilters

export const formatOf = ({ format }: Formatted): LiveFormat => format || 'solo'

export const matchesFormat = (session: Formatted, filter: FormatFilter): boolean =>
  filter === 'all' || formatOf(session) === filter

/** "Group · 3". */
export function formatLabel(session: Formatted): string {
  const format = formatOf(session)
  // Only a missing guest limit becomes 3; a 0 would show as 0.
  if (format === 'multi') return `Group · ${session.max_guests ?? 3}`
  // The fallback covers a format that the table lacks at run time.
  return formatFilters[format]?.label ?? 'Solo'
}
