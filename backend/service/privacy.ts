import { refuse } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { hasLiked, isMatch } from './likes.ts'
import { talkOf } from './messages.ts'

/** From this trust score on, a viewer counts as trusted. */
const HIGH_TRUST = 60

/** Whether somebody has shown who they are. */
const isVerified = ({ profile }: Person) => !!profile.is_verified_identity || !!profile.liveness_verified

/** Whether that person lets the viewer find them in searches. */
export function canFind(world: World, viewer: Person, person: Person): boolean {
  const { settings } = person
  if (person.isAway) return false
  if (!settings.explorer_show_in_search || settings.explorer_paused) return false
  if (settings.profile_visibility === 'private') return false
  if (settings.is_stealth_mode && !isMatch(world, viewer, person)) return false
  const asksProof = settings.profile_visibility === 'friends' || settings.explorer_mode === 'verified_only'
  if (asksProof && !isVerified(viewer)) return false
  return settings.explorer_mode !== 'high_trust' || (viewer.profile.reputation_score ?? 0) >= HIGH_TRUST
}

/** Refuses whoever may not begin a conversation with that person. Who was written to may answer. */
export function needWelcome(world: World, from: Person, to: Person) {
  const { message_privacy, explorer_first_message_policy: first } = to.settings
  if (isMatch(world, from, to) || talkOf(world, from, to).some(message => message.from === to)) return
  const name = to.profile.nick_name
  if (message_privacy === 'matches_only' || first === 'matches_only')
    throw refuse(403, `${name} takes messages from matches only.`)
  if (first === 'liked_only' && !hasLiked(world, to, from))
    throw refuse(403, `${name} takes messages only from people they like.`)
}
