/*
 * Checks guests in at the door. `checkIn` asks `obstacle` for the first reason against it and
 * either adds the person to the party's set or returns that reason as `detail`; an obstacle is an
 * answer here, not an error.
 */
import { CHECKIN_CLOSES_AFTER, CHECKIN_OPENS_BEFORE } from '#core/parties/timing.ts'
import type { PartyCheckinReply } from '#core/records/parties.ts'
import type { Person, World } from '../../world.ts'
import { milesBetween } from '../distance.ts'
import { isGuest, type KeptParty, partyOf } from './kept.ts'

/** Telephones among high houses are off by some streets. */
const MILES = 0.5

function obstacle(world: World, party: KeptParty, me: Person, here: { latitude: number; longitude: number }) {
  const now = world.now()
  if (!isGuest(party, me)) return 'The host has to approve you first.'
  if (now < party.at - CHECKIN_OPENS_BEFORE) return 'Check-in opens 30 minutes before the party.'
  if (now > party.at + CHECKIN_CLOSES_AFTER) return 'Check-in has closed.'
  // Where the distance cannot be told, it counts as 0 and does not stand in the way.
  const miles = milesBetween(here, party.details) ?? 0
  if (miles > MILES)
    return `You are ${miles.toLocaleString('en-US')} miles away. Check in when you are there.`
}

export function checkIn(
  world: World,
  me: Person,
  id: number,
  here: { latitude: number; longitude: number },
): PartyCheckinReply {
  const party = partyOf(world, me, id)
  // Whoever is in already skips the checks, so asking again succeeds even from elsewhere or after
  // closing.
  const detail = party.checkedIn.has(me) ? undefined : obstacle(world, party, me, here)
  if (!detail) party.checkedIn.add(me)
  return { success: !detail, checkin_count: party.checkedIn.size, ...(detail && { detail }) }
}
