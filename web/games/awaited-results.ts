import { gameKeys } from '#core/storage/games.ts'

// Matches that the person has finished without seeing yet how they ended: the other one may play on for long, while they
// have left, closed the app, or play somebody else.

export function awaitedResults(): string[] {
  try {
    return JSON.parse(localStorage.getItem(gameKeys.awaitedResults)!) ?? []
  } catch {
    return []
  }
}

function keep(matches: string[]) {
  try {
    localStorage.setItem(gameKeys.awaitedResults, JSON.stringify(matches))
  } catch {}
}
const others = (match: string) => awaitedResults().filter(each => each !== match)

export const awaitResult = (match: string) => keep([...others(match), match])
export const resultIsKnown = (match: string) => keep(others(match))
