import { pluralize } from '#ui/time.ts'

interface Search {
  isSearching: boolean
  backgrounded: boolean
  searchPhase: string
  elapsedSeconds: number
  status: string
  endReason: string | null
  /** People who search, and people who are there at all. */
  total: number
  playersOnline: number
}

/** Seconds from which a search says how long it has been going on. */
const LONG = 10

/** What the button for a match in any game says. `live`: there is somebody to play with. */
export function quickPlayWords(search: Search): { title: string; text: string; live?: boolean } {
  const { isSearching, backgrounded, searchPhase, elapsedSeconds, status, endReason, total, playersOnline } =
    search
  if (isSearching) {
    const isQuiet = searchPhase === 'quiet'
    const since = elapsedSeconds >= LONG ? `${pluralize(elapsedSeconds, 'second')} · ` : ''
    const hope = isQuiet
      ? 'Still trying — tap Stop any time'
      : "Keep browsing — we'll tell you when someone's found"
    const title = isQuiet ? "It's quiet — still looking…" : 'Looking for an opponent…'
    return { title: backgrounded ? 'Looking in the background…' : title, text: since + hope }
  }
  const title = 'Quick Play'
  if (status === 'timedout')
    return {
      title,
      text:
        endReason === 'connection'
          ? 'Connection dropped — tap to rejoin'
          : 'No one turned up · tap to look again',
    }
  if (total > 0) return { title, text: `${total} looking for a match — join instantly`, live: true }
  if (playersOnline > 0) return { title, text: `${playersOnline} online now · any game`, live: true }
  return { title, text: 'Match with anyone online · any game' }
}
