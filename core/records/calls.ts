import type { TrustTier } from './profile.ts'

/** Given by the backend. It may come as a number in one event and as text in another: compare it as text. */
export type CallId = string | number
export type CallType = 'video' | 'audio'

/** What a caller sends as `initiate_call`. */
export interface InitiateCallRequest {
  callee_id: number
  call_type: CallType
  offer: RTCSessionDescriptionInit
}

/** What rings at the callee, as `incoming_call`. */
export interface IncomingCall {
  call_id: CallId
  caller_id: number
  caller_profile_secure_id: string
  caller_name: string
  /** May be relative to the API's address. */
  caller_avatar: string
  caller_trust_score: number | null
  caller_trust_tier: TrustTier | ''
  caller_is_verified_identity: boolean
  caller_liveness_verified: boolean
  call_type: CallType
  /** Without one, the offer follows as a `webrtc_signal`. */
  offer: RTCSessionDescriptionInit | null
}

/** What the callee sends as `answer_call`. */
export interface CallAnswer {
  call_id: CallId
  action: 'accept' | 'reject'
}

/** `webrtc_signal`, in both directions. */
export type CallSignal = { call_id: CallId } & (
  | { type: 'offer' | 'answer'; data: RTCSessionDescriptionInit }
  | { type: 'ice-candidate'; data: RTCIceCandidateInit }
)

/** Why a call was refused. A plain decline has no reason, and others may come that nobody here knows. */
export type CallRejectReason =
  | 'gift_required'
  | 'privacy_matches_only'
  | 'not_matched'
  | 'privacy_nobody'
  | 'call_blocked'
  | 'unavailable'
  | 'not_friends'
  | 'busy'
  | 'offline'
  | 'unreachable'
  | 'timeout'
  | 'delivery_failed'
  | 'privacy_check_failed'

/** What a caller gets as `call_rejected`. */
export interface CallRejection {
  /** Missing when the call was refused before it had an id. */
  call_id?: CallId
  reason?: CallRejectReason
  message?: string
  /** The smallest gift that opens a call, with "gift_required". */
  call_gift_min_cents?: number
  callee_name?: string
}

/** What either side sends as `end_call`. */
export interface CallEnd {
  call_id: CallId
  /** Whole seconds since the two were connected; 0 when they never were. */
  duration: number
}

/** The payload of all other events of a call. */
export interface CallNotice {
  call_id: CallId
}

/** Whether somebody may be called, as `/api/calls/preflight/{profile_secure_id}` says before the call. */
export interface CallPreflight {
  can_call: boolean
  reason: 'match_required' | 'not_accepting' | 'gift_required' | null
  has_liked: boolean
  is_match: boolean
}

/** One entry of `/api/messages/call-history`, newest first, as the signed-in person sees that call. */
export interface CallHistoryEntry {
  id?: number
  caller_id: number
  callee_id: number
  /** Anything but "video" is a voice call. */
  call_type?: CallType
  call_direction: 'outgoing' | 'incoming'
  /** How it ended: "completed", "missed", "rejected" … Others may come that nobody here knows. */
  status: string
  /** Seconds. */
  duration?: number
  created_at?: string
  other_user_name?: string
  other_user_avatar?: string
  other_profile_secure_id?: string
}

const SDP_TYPES = ['offer', 'answer', 'pranswer', 'rollback']

/** Whether something that the other side sent can be a session description at all. */
export function isValidSDP(given: unknown): given is RTCSessionDescriptionInit {
  if (typeof given !== 'object' || given === null) return false
  const { type, sdp } = given as Record<string, unknown>
  return (
    SDP_TYPES.includes(type as string) && (type === 'rollback' || (typeof sdp === 'string' && sdp !== ''))
  )
}

/** Reads an `incoming_call`, whose fields may have camel-case names or be missing. */
export function readIncomingCall(given: Record<string, unknown>): IncomingCall {
  const read = (name: string) =>
    given[name] ?? given[name.replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase())]
  const text = (name: string) => {
    const value = read(name)
    return typeof value === 'string' ? value : ''
  }
  return {
    call_id: given.call_id as CallId,
    caller_id: Number(given.caller_id),
    caller_profile_secure_id: text('caller_profile_secure_id'),
    caller_name: text('caller_name'),
    caller_avatar: text('caller_avatar'),
    caller_trust_score: (read('caller_trust_score') as number | undefined) ?? null,
    caller_trust_tier: text('caller_trust_tier') as TrustTier | '',
    caller_is_verified_identity: read('caller_is_verified_identity') === true,
    caller_liveness_verified: read('caller_liveness_verified') === true,
    call_type: read('call_type') === 'video' ? 'video' : 'audio',
    // Whether it is sound is checked when the call is accepted, which then fails for all to see.
    offer: (given.offer as RTCSessionDescriptionInit | undefined) ?? null,
  }
}
