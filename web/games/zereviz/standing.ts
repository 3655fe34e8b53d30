import { type Match, newMatch } from './messages.ts'

const KEY = 'zerevizMatch'

/** Keeps how a match stands, for the page that is loaded anew in its middle. */
export function keepStanding(match: Match, id: string) {
  const kept = Object.fromEntries(Object.keys(newMatch()).map(key => [key, match[key as keyof Match]]))
  try {
    sessionStorage.setItem(KEY, JSON.stringify({ id, match: kept }))
  } catch {}
}

export function resumeStanding(match: Match, id: string): boolean {
  try {
    const kept = JSON.parse(sessionStorage.getItem(KEY)!)
    if (kept?.id !== id) return false
    Object.assign(match, newMatch(), kept.match)
    return true
  } catch {
    return false
  }
}
