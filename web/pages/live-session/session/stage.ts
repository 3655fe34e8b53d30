import { moodOf } from '#core/live/choices.ts'
import { secondsSince } from '#core/live/elapsed.ts'
import type { LiveFormat, LiveSession } from '#core/records/live.ts'
import { readCount } from '#web/live/read-count.ts'

const DAY = 86_400
const MOST_SPEAKERS = 3
/** Seats of a group whose host has set no number, and how many are drawn, whatever the number is. */
const USUAL_SEATS = 3
const MOST_SEATS = 24

const FORMAT_CHIPS: Record<LiveFormat, { icon: string; label: string }> = {
  solo: { icon: 'radio_button_checked', label: 'Solo' },
  date: { icon: 'favorite', label: '1:1 Date' },
  multi: { icon: 'group', label: 'Multi' },
  audio: { icon: 'graphic_eq', label: 'Audio' },
}

/** Somebody on the stage, or a free seat. */
interface Chip {
  icon: string
  name: string
  isFree?: boolean
}

/** Who is on the stage, as the format has it. */
export function stageOf(session: LiveSession) {
  const wanted = String(session.format || 'solo').toLowerCase()
  const format = Object.hasOwn(FORMAT_CHIPS, wanted) ? (wanted as LiveFormat) : 'solo'
  const { icon, label } = FORMAT_CHIPS[format]
  const host = session.host_nickname || 'Host'
  const seats = readCount(session.max_guests) || USUAL_SEATS

  const guests = (): Chip[] => {
    return Array.from({ length: Math.min(seats, MOST_SEATS) }, (_, n) => {
      const guest = session.guests?.[n]
      return guest
        ? { icon: 'person', name: guest.nickname || 'Guest' }
        : { icon: 'person_add', name: 'Open slot', isFree: true }
    })
  }
  const speakers = (): Chip[] =>
    (session.participants?.length ? session.participants : [{ nickname: host, is_host: true }])
      .slice(0, MOST_SPEAKERS)
      .map(({ nickname, is_host }) => ({
        icon: is_host ? 'mic' : 'graphic_eq',
        name: nickname || 'Speaker',
      }))

  const panels: Record<LiveFormat, () => { note?: string | null; people: Chip[] }> = {
    solo: () => ({ people: [], note: 'Alone on stage' }),
    date: () => ({
      people: [host, session.guest_nickname || 'Guest'].map(name => ({ icon: 'person', name })),
    }),
    multi: () => ({ people: guests(), note: `Up to ${seats} guest${seats === 1 ? '' : 's'}` }),
    audio: () => ({
      people: speakers(),
      note: session.mood && (moodOf(session.mood)?.label ?? session.mood),
    }),
  }
  const isCounted = format === 'multi' && !!session.max_guests
  return { format, icon, label: isCounted ? `${label} · ${seats}` : label, ...panels[format]() }
}

/** "45s", "12m 5s", "3h 20m" on air. */
export function formatDuration(startedAt: string | null | undefined, now: number): string {
  const told = secondsSince(startedAt, now)
  if (told === undefined) return '—'
  const seconds = Math.max(0, told)
  // Nobody has ended it: its start says nothing any more.
  if (seconds > DAY) return 'Ongoing'
  const both = (large: number, unit: string, small: number, smaller: string) =>
    `${Math.floor(large)}${unit}${small ? ` ${small}${smaller}` : ''}`
  if (seconds < 60) return `${seconds}s`
  if (seconds < 3600) return both(seconds / 60, 'm', seconds % 60, 's')
  return both(seconds / 3600, 'h', Math.floor((seconds % 3600) / 60), 'm')
}

/** The first letters of the first two words. */
export function initialsOf(name: unknown): string {
  const words = typeof name === 'string' ? name.trim().split(/\s+/).slice(0, 2) : []
  // By whole characters: half of an emoji would show as a box.
  return (
    words
      .map(word => [...word][0] ?? '')
      .join('')
      .toUpperCase() || '?'
  )
}
