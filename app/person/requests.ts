import type { BlockRequest } from '#core/records/blocks.ts'
import type { DateInvitationRequest, MutualAvailability } from '#core/records/dates.ts'
import type { PublicProfile } from '#core/records/people.ts'
import type { RoseSendRequest } from '#core/records/roses.ts'
import type { CallPolicy } from '#core/records/settings.ts'
import type { TrustScore } from '#core/records/trust.ts'
import { segment } from '#core/text/segment.ts'
import { needNetwork } from '../session/need-network.ts'
import { useApi } from '../session/useApi.ts'
import { toInstant } from './local-time.ts'

const api = useApi()

/** Ids come from page addresses too: encoded, one stays a single step of the path. */
const at = (path: string, profileSecureId: string) => `${path}/${segment(profileSecureId)}`

export const loadPerson = (id: string) => api.get<PublicProfile | null>(at('/api/profile/public', id))
export const loadTrust = (id: string) => api.get<TrustScore>(at('/api/trust/score', id))
export const findMutualTimes = (id: string) =>
  api.get<MutualAvailability>(at('/api/schedule/mutual-availability', id))

export async function sendRoses(roses: RoseSendRequest) {
  // They would be paid for later, and nobody could leave the sheet until then.
  needNetwork()
  return api.post('/api/roses', roses)
}
export const blockPerson = (profile_secure_id: string, reason: string) =>
  api.post('/api/block', { profile_secure_id, reason } satisfies BlockRequest)

export const saveCallPolicy = (explorer_call_policy: CallPolicy) =>
  api.put('/api/profile/settings/me', { explorer_call_policy })

/** What a person fills in to ask somebody out. */
export interface DateWish {
  /** Local, as the date field has it. */
  time: string
  place: string
  address: string
  message: string
}
export const emptyWish = (): DateWish => ({ time: '', place: '', address: '', message: '' })

export function inviteToDate(receiver_id: number, wish: DateWish) {
  const name = wish.place.trim()
  return api.post('/api/schedule/invitations', {
    receiver_id,
    proposed_datetimes: [toInstant(wish.time)],
    locations: [{ name, address: wish.address.trim() || name }],
    message: wish.message.trim() || null,
  } satisfies DateInvitationRequest)
}
