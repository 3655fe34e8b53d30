import { reading } from '../page/reading.ts'
import type { TrustHistoryEntry } from '../records/trust.ts'
import * as api from './api.ts'
import { asFields, readScore } from './own-score.ts'

// Where the signed-in person stands, and what the score is made of.

/** An empty record tells nobody's score. */
async function recordOf(answer: Promise<unknown>): Promise<object> {
  const record = await answer
  if (!record) throw new Error('An empty record')
  return record
}

export const ownScore = reading(async () => readScore(await recordOf(api.fetchOwnScore())))
/** Which checks were passed, are under way or failed. */
export const ownVerification = reading(() => recordOf(api.fetchOwnVerification()))
export const trustHistory = reading(async (): Promise<TrustHistoryEntry[]> => {
  const reply = await api.fetchTrustHistory()
  const list = Array.isArray(reply) ? reply : asFields(reply).history
  return Array.isArray(list) ? list : []
})

export const ownTrust = [ownScore, ownVerification, trustHistory]
export function expireTrust() {
  for (const one of ownTrust) one.expire()
}
