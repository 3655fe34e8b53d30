import type { InteractionReply, LikeState } from '#core/records/people.ts'
import { refuse, routes } from '../kit.ts'
import { needGate } from '../service/gates.ts'
import { hasLiked, isMatch, like, pass } from '../service/likes.ts'
import type { World } from '../world.ts'

const byId = (world: World, profile_secure_id: string | undefined) => {
  const person = world.find({ profile_secure_id })
  if (!person) throw refuse(404, 'Profile not found')
  return person
}

export default routes(on => {
  on.post(
    '/api/search/interaction',
    {
      target_profile_secure_id: 'text',
      interaction_type: 'text',
      source: 'text?',
      source_context_id: 'any?',
    },
    ({ world, me, body }): InteractionReply => {
      const target = byId(world, body.target_profile_secure_id)
      const liked = body.interaction_type === 'like'
      if (!liked && body.interaction_type !== 'dislike') throw refuse(422, 'neither like nor dislike')
      if (liked) needGate(me, 'like')
      const match = liked && like(world, me, target)
      if (!liked) pass(world, me, target)
      return {
        status: match ? 'match' : liked ? 'liked' : 'passed',
        shared_interest_names: (me.profile.interests ?? []).filter(name =>
          target.profile.interests?.includes(name),
        ),
        target_nickname: target.profile.nick_name,
      }
    },
  )

  on.get('/api/search/like-state/:id', ({ world, me, params }): LikeState => {
    const other = byId(world, params.id)
    return { has_liked: hasLiked(world, me, other), is_match: isMatch(world, me, other) }
  })
})
