/*
 * Turns the host, the guests and the invited into exactly `STAGE_SEATS` places to draw, in that
 * order, with empty ones at the end.
 */
import type { StageGuest } from '#core/records/live.ts'
import { STAGE_SEATS, type StageSeat } from './useStageInvites.ts'

interface Taken {
  key: string
  profile_secure_id: string
  name: string
}
/** A place on the stage, as it is drawn. */
export type Seat =
  (Taken & { kind: 'host' | 'guest' | 'pending'; justJoined?: boolean }) | { kind: 'empty'; key: string }

/**
 * The key is the kind's first letter and the id, as in `g-ben` or `p-ben`. Without an id the
 * position stands in, as in `g-0`.
 */
const taken = (kind: 'guest' | 'pending', people: readonly StageSeat[]): Seat[] =>
  people.map(({ profile_secure_id, name, justJoined }, index) => ({
    kind,
    key: `${kind[0]}-${profile_secure_id || index}`,
    profile_secure_id: profile_secure_id || '',
    name: name || 'Guest',
    justJoined,
  }))

/** The host, the guests, who is invited, and what is left. */
export function seatsOf(
  host: Omit<Taken, 'key'>,
  guests: readonly StageSeat[],
  pending: readonly StageGuest[],
): Seat[] {
  const people = [
    { kind: 'host' as const, key: 'host', ...host },
    ...taken('guest', guests),
    ...taken('pending', pending),
  ]
  // A whole row of empty places is made, and the cut below drops the surplus: a host and one guest
  // leave `e-0` and `e-1`.
  const free = Array.from({ length: STAGE_SEATS }, (_, n): Seat => ({ kind: 'empty', key: `e-${n}` }))
  return [...people, ...free].slice(0, STAGE_SEATS)
}
