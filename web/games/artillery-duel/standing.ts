const KEY = 'artilleryMatch'

/** All that a page needs to build a duel anew: who began, and every shot since. */
export interface Standing {
  nonce: number
  amFirst: boolean
  said: unknown[]
}

/** For the page that is loaded anew in the middle of a duel. */
export function keepStanding(match: string, standing: Standing) {
  try {
    sessionStorage.setItem(KEY, JSON.stringify({ match, ...standing }))
  } catch {}
}

export function keptStanding(match: string): Standing | undefined {
  try {
    const kept = JSON.parse(sessionStorage.getItem(KEY)!)
    return kept.match === match && Array.isArray(kept.said) ? kept : undefined
  } catch {
    return undefined
  }
}
