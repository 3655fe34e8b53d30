import { readingsById } from '#core/page/reading.ts'
import { fetchLikeState, sendInteraction } from '#core/person/api.ts'
import { makeDecisions } from '#core/person/own-decisions.ts'
import type { LikeState } from '#core/records/people.ts'
import { useNetwork } from '../native/network.ts'
import { sameSession } from '../session/same-session.ts'
import { whoIsHere } from '../session/who-is-here.ts'
import { useAvatarCache } from './useAvatarCache.ts'

const decisions = makeDecisions({
  whoIsHere,
  send: sendInteraction,
  async onLateMatch(id, nickname) {
    const isSame = sameSession()
    const [profile_photo, { celebrateOwnLike }] = await Promise.all([
      useAvatarCache().getAvatar(id),
      import('../matches/celebration/celebrate.ts'),
    ])
    if (isSame()) void celebrateOwnLike({ profile_secure_id: id, nickname, profile_photo })
  },
})
export const { decide, hold, unsent } = decisions

/** Whether an answer of the backend to a question at that time can't know yet what was decided about somebody. */
export const isNews = (profileSecureId: string | undefined, asked?: number): boolean =>
  !!profileSecureId && !!unsent(profileSecureId, asked)

/** How the person and somebody else stand. What was decided here counts before the service has heard of it. */
export const likeStateOf = readingsById(async (id: string): Promise<LikeState> => {
  const asked = Date.now()
  const known = await fetchLikeState(id)
  const decided = unsent(id, asked)
  return decided ? { ...known, has_liked: decided === 'like' } : known
})

/** Sends what an earlier run of the app, or a time without a network, has left. */
export const sendDecisions = () => useNetwork().online.value && decisions.sendDecisions()
window.addEventListener('lu:network-online', sendDecisions)
