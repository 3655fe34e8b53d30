import { refuse, slot } from '../../kit.ts'
import type { Person, World } from '../../world.ts'
import { type Live, type Member, OVER } from './live.ts'
import { samplesOnAir } from './samples.ts'

/** Every session, oldest first. */
export const livesOf = slot((world): Live[] => samplesOnAir(world).sort((a, b) => a.startedAt - b.startedAt))

/** Ids also come as texts, from addresses and from the site. */
export const findLive = (world: World, id: unknown): Live | undefined =>
  livesOf(world).find(live => String(live.id) === String(id))

export const runningLive = (world: World, id: unknown): Live | undefined => {
  const live = findLive(world, id)
  return live?.endedAt ? undefined : live
}

/** The session that somebody hosts now. */
export const hostedBy = (world: World, person: Person): Live | undefined =>
  livesOf(world).find(live => live.host === person && !live.endedAt)

/** A session of one's own, also after its end. */
export function ownLive(world: World, me: Person, id: unknown): Live {
  const live = findLive(world, id)
  if (!live) throw refuse(404, OVER)
  if (live.host !== me) throw refuse(403, 'Only the host can do this.')
  return live
}

/** The people who watch, each once however many windows they have open. */
export const viewersOf = ({ host, members }: Live): Map<Person, Member> => {
  const viewers = new Map<Person, Member>()
  for (const member of members.values())
    if (member.person !== host && !viewers.has(member.person)) viewers.set(member.person, member)
  return viewers
}
