import type { DuelSession } from '../kit/duel.ts'

/** All that a page needs to build a duel anew: who began, and every shot since. */
export interface Standing {
  nonce: number
  amFirst: boolean
  said: unknown[]
}

/** For the page that is loaded anew in the middle of a duel. */
export function keptStanding(session: Pick<DuelSession, 'kept'>): Standing | undefined {
  const kept = session.kept() as Standing | undefined
  return Array.isArray(kept?.said) ? kept : undefined
}
