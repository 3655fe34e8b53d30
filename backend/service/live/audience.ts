import type { Person, World } from '../../world.ts'
import { isBlocked } from '../blocks.ts'
import { isMatch } from '../likes.ts'
import { talkOf } from '../messages.ts'
import { type Live, OVER } from './live.ts'
import { livesOf } from './sessions.ts'

/** Whether somebody has shown a document: such viewers carry a mark in the chat. */
export const isVerifiedGuest = ({ profile }: Person) => !!profile.is_verified_identity

/** Each has written to the other. */
const areFriends = (world: World, a: Person, b: Person) => {
  const talk = talkOf(world, a, b)
  return talk.some(({ from }) => from === a) && talk.some(({ from }) => from === b)
}

/** Why that person may not come in, in words for them; nothing when they may. */
export function whyNot(world: World, viewer: Person, live: Live): string | undefined {
  const { host, wish, admitted } = live
  if (viewer === host) return
  if (isBlocked(world, viewer, host)) return OVER
  if (admitted.has(viewer)) return
  const name = host.profile.nick_name
  const matched = isMatch(world, viewer, host)
  switch (wish.audience_type) {
    case 'verified':
      return isVerifiedGuest(viewer) ? undefined : 'Only people with a verified ID can join this session.'
    case 'matches':
      return matched ? undefined : `Only people who matched with ${name} can join this session.`
    case 'friends':
      return matched || areFriends(world, viewer, host)
        ? undefined
        : `Only friends of ${name} can join this session.`
    case 'private':
      return 'This session opens with a private link only.'
  }
}

/** Whether a session is shown to somebody at all. That it wants verified people is for all to see. */
export const isShownTo = (world: World, viewer: Person, live: Live): boolean =>
  live.wish.audience_type === 'verified' ? !isBlocked(world, viewer, live.host) : !whyNot(world, viewer, live)

/** Whether somebody may know that there is such a session. Others are told why they can't join. */
export const isSecretFrom = (world: World, viewer: Person, live: Live): boolean =>
  isBlocked(world, viewer, live.host) ||
  (live.wish.audience_type === 'private' && !!whyNot(world, viewer, live))

/** What somebody finds on air, the latest first. */
export const onAirFor = (world: World, viewer: Person): Live[] =>
  livesOf(world)
    .filter(live => !live.endedAt && isShownTo(world, viewer, live))
    .sort((a, b) => b.startedAt - a.startedAt)
