import { atSessionEnd } from '#core/page/session-end.ts'

/** Milliseconds between the two ways in which one match becomes known: the answer to the own like, and the event. */
const APART = 10_000

type Way = 'own-like' | 'event'
let last: { id: string | number; way: Way; at: number } | undefined

/** Whether to celebrate the match with this person: not when it was just celebrated for having come the other way. */
export function isNewMatch(id: string | number, way: Way): boolean {
  const now = Date.now()
  if (last?.id === id && last.way !== way && now - last.at < APART) return false
  last = { id, way, at: now }
  return true
}
atSessionEnd(() => {
  last = undefined
})
