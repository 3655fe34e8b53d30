/*
 * Turns the state of a running search into two strings: a title chosen by phase, and a line that
 * puts the elapsed time before a remark on what happens meanwhile.
 */
import { pluralize } from '#ui/time.ts'

export type Scope = 'this' | 'any'
interface Search {
  phase: string
  scope: Scope
  /** Seconds. */
  elapsed: number
  backgrounded: boolean
  playersOnline: number
}

/** What a running search says of itself: a title and a line below it. */
export function searchWords({ phase, scope, elapsed, backgrounded, playersOnline }: Search) {
  const titles: Record<string, string> = {
    'widening-soon': 'Still looking — widening the net…',
    wide: 'Searching across all games…',
    quiet: "It's quiet right now",
  }
  // Scope decides only for a phase that the table lacks.
  const title =
    titles[phase] ?? (scope === 'any' ? 'Searching across all games…' : 'Searching for an opponent…')
  // At 9 seconds the line carries no time; from 10 on it begins with the count.
  const since = elapsed >= 10 ? `${pluralize(elapsed, 'second')} · ` : ''
  const now = () => {
    if (backgrounded) return 'Searching while you browse'
    if (phase !== 'quiet') return "Keep browsing — we'll tell you when someone's found"
    return playersOnline
      ? `${playersOnline} online · still trying`
      : 'Still trying — you can browse meanwhile'
  }
  return { title, line: since + now() }
}
