/*
 * Hands out, replaces and redeems the token of a session's link. Redeeming puts the person into
 * live.admitted, which a new token leaves as it is.
 */
import { refuse } from '../../kit.ts'
import type { Person, World } from '../../world.ts'
import { isBlocked } from '../blocks.ts'
import { newToken } from './live.ts'
import { findLive, ownLive } from './sessions.ts'

export const shareToken = (world: World, me: Person, id: unknown) => ({ token: ownLive(world, me, id).token })

/** The link of before opens the session to nobody else. */
export function newShareToken(world: World, me: Person, id: unknown) {
  const live = ownLive(world, me, id)
  live.token = newToken()
  return { token: live.token }
}

export function redeem(world: World, me: Person, id: unknown, token: string): { status: 'ok' | 'ended' } {
  const live = findLive(world, id)
  // An unknown id gets the same answer as a session that has ended.
  if (!live || live.endedAt) return { status: 'ended' }
  // The host needs no token; others need the current one and no block.
  if (live.host !== me && (token !== live.token || isBlocked(world, me, live.host)))
    throw refuse(403, 'This link is not valid for your account.')
  live.admitted.add(me)
  return { status: 'ok' }
}
