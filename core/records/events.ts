/*
 * Ties the name of each realtime event to the type of its payload, in one map for what a window
 * receives and another for what it sends. Both exist for the compiler alone, so nothing here
 * checks a payload when it arrives. A name may stand in both maps with different payloads, so the
 * direction has to be known before a type is picked. Requests and answers are separate events,
 * joined only by what their payloads carry, such as `call_id`.
 */
import type {
  CallAnswer,
  CallEnd,
  CallNotice,
  CallRejection,
  CallSignal,
  IncomingCall,
  InitiateCallRequest,
} from './calls.ts'
import type {
  CallLogNotification,
  ChatMessage,
  MessageNotice,
  MessageReactionUpdate,
  MessageSafetyAlert,
  MessageSent,
  MessageStatusBatch,
  MessageStatusChange,
  TypingNews,
  TypingSignal,
  UnreadCount,
} from './chat.ts'
import type { DateInvitationNotice } from './dates.ts'
import type { UserStatusChange } from './discovery.ts'
import type {
  GameInvite,
  GameInviteDeclined,
  GameInviteNotice,
  GameNudge,
  MatchBlockedEvent,
  MatchEvent,
  MatchFinish,
  MatchFinishEvent,
  MatchInput,
  MatchInputEvent,
  MatchLeave,
  MatchLostEvent,
  MatchPeerProfile,
  MatchReady,
  MatchRef,
  MatchScore,
  MatchScoreEvent,
} from './games.ts'
import type { GiftCascade, GiftReceived } from './gifts.ts'
import type * as live from './live.ts'
import type { ModerationAlert } from './moderation.ts'
import type { MutualMatch, NotificationItem, UserLikedYou } from './notifications.ts'
import type { RoseBloomed, RoseBlooming, RoseReceived } from './roses.ts'
import type { TrustScoreChange } from './trust.ts'
import type { VerificationResult } from './verification.ts'

/** Nothing comes with the event, or nothing that anybody reads. */
type Bare = undefined

/** What the backend tells: each event with its payload. */
export interface ServerEvents {
  // Session
  token_expired: Bare
  session_invalidated: Bare
  /** Something that this connection asked for has failed. */
  error: { message?: string }

  // Messages
  new_message: ChatMessage
  /**
   * Has no `client_id`, so this payload alone cannot find a message that still bears the text id
   * made on the device.
   */
  message_sent: MessageSent
  message_status: MessageStatusChange
  /**
   * One status holds for the whole list: ids 4 and 5 with "read" mark both as read. The older
   * names for an id do not occur here.
   */
  message_status_batch: MessageStatusBatch
  /**
   * A listener has to replace the reactions it shows, not add to them; an empty list means that
   * none are left.
   */
  message_reaction_update: MessageReactionUpdate
  message_deleted: MessageNotice
  /**
   * Both sides of a conversation may get this, so `for_sender` has to be looked at before the
   * warning is worded.
   */
  message_safety_alert: MessageSafetyAlert
  user_typing: TypingNews
  /**
   * Names who stopped writing, while the event of the same name in `ClientEvents` names who should
   * hear of it.
   */
  stop_typing: TypingNews
  unread_count: UnreadCount
  /**
   * Tells only which two people are concerned. The entry itself is not in it and has to be
   * fetched.
   */
  call_log_notification: CallLogNotification
  /** Events were missed: what is shown has to be read anew. */
  sync_required: Bare

  // People
  user_status_changed: UserStatusChange
  notification: NotificationItem
  mutual_match: MutualMatch
  user_liked_you: UserLikedYou

  // Trust and safety
  verification_result: VerificationResult
  trust_score_changed: TrustScoreChange
  /** To whoever reported somebody. */
  report_outcome: { message?: string }
  /** To administrators only. */
  moderation_alert: ModerationAlert

  // Calls
  call_ringing: CallNotice
  /**
   * The type describes the payload after `readIncomingCall`; as it arrives, names may be in camel
   * case and fields may be absent.
   */
  incoming_call: IncomingCall
  /**
   * The id is all there is to match with the current call. Compare it as text, since 7 === "7" is
   * false.
   */
  call_accepted: CallNotice
  call_started: CallNotice
  call_answered_elsewhere: CallNotice
  /**
   * May lack `call_id`, so a listener that insists on a matching id would miss a call refused
   * early and go on ringing.
   */
  call_rejected: CallRejection
  call_timeout: CallNotice
  call_ended: CallNotice
  /**
   * `type` decides what `data` is: a session description for "offer" and "answer", otherwise an
   * ICE candidate.
   */
  webrtc_signal: CallSignal

  // Dates
  schedule_invitation_received: DateInvitationNotice
  schedule_invitation_accepted: DateInvitationNotice
  schedule_invitation_rejected: DateInvitationNotice
  schedule_invitation_withdrawn: DateInvitationNotice
  schedule_invitation_cancelled: DateInvitationNotice
  /**
   * Unlike the invitation events above, it does not say which date is meant, so a listener can
   * only read its dates anew.
   */
  scheduled_date_cancelled: Bare

  // Parties: a request goes to the host, its answer to both.
  party_join_request_received: Bare
  party_join_request_approved: Bare
  party_join_request_declined: Bare

  // Gifts and roses
  gift_received: GiftReceived
  gift_cascade: GiftCascade
  rose_received: RoseReceived
  rose_blooming: RoseBlooming
  rose_bloomed: RoseBloomed

  // Games
  game_lobby_update: Bare
  game_invite: GameInvite
  game_invite_accepted: GameInviteNotice
  game_invite_declined: GameInviteDeclined
  game_invite_withdrawn: GameInviteNotice
  game_invite_cancelled: GameInviteNotice
  game_nudge: GameNudge
  match_ready: MatchReady
  match_declined: MatchRef
  match_ended: MatchRef
  match_blocked: MatchBlockedEvent
  match_peer_joined: MatchPeerProfile
  match_peer_left: MatchEvent
  match_peer_disconnected: MatchLostEvent
  match_ping: MatchEvent
  match_score: MatchScoreEvent
  match_input: MatchInputEvent
  match_finish: MatchFinishEvent

  // Live
  'live:session_started': live.LiveSession
  'live:session_paused': live.LiveNotice
  'live:session_resumed': live.LiveNotice
  'live:session_ended': live.LiveSessionEnd
  'live:viewer_count': live.LiveViewerCount
  'live:viewer_joined': live.LiveViewerJoined
  'live:join_ack': live.LiveJoinAck
  'live:chat_message': live.LiveChatMessage
  'live:chat_ack': live.LiveChatAck
  'live:goal_set': live.LiveGoalChange
  'live:goal_progress': live.LiveGoalProgress
  'live:goal_achieved': live.LiveNotice & { goal_title: string }
  'live:gift': live.LiveGiftEvent
  'live:gift_sent_ack': live.LiveGiftSent
  'live:gift_error': live.LiveGiftError
  'live:gift_receive': live.LiveGiftReceived
  'live:host_gift_receive': live.LiveHostGift
  'live:heart_received': live.LiveNotice & { host_nickname: string }
  'live:match_request_new': live.LiveMatchRequest
  'live:match_request_sent_ack': live.LiveNotice
  'live:guest_invited': live.StageInvite
  'live:guest_invite_error': { error?: string }
  'live:guest_joined': live.LiveGuestNotice
  'live:guest_declined': live.LivePersonNotice
  'live:guest_removed': live.LivePersonNotice
  'live:invite_cancelled': live.LivePersonNotice
  'live:invite_expired': live.LivePersonNotice
  'live:request_added': live.LiveGuestNotice
  'live:request_removed': live.LivePersonNotice
  'live:vip_request_accepted': { content: string; spotlight_request_id?: number }
  'live:vip_request_dismissed': { spotlight_request_id: number }
  'live:vip_chat_activated': live.LiveVipChat
  'live:reputation_bonus': { delta: number; new_score: number }
}

/** What a window sends: each event with its payload. None of them has an acknowledgement: answers are events, too. */
export interface ClientEvents {
  heartbeat: { timestamp: number }

  // Messages
  typing: TypingSignal
  stop_typing: TypingSignal
  /**
   * Takes a number only, so a message can be deleted this way once the backend has given it an id.
   */
  delete_message: { message_id: number }

  // Calls
  initiate_call: InitiateCallRequest
  /**
   * Accepting carries no session description; that goes separately, as a `webrtc_signal` of type
   * "answer".
   */
  answer_call: CallAnswer
  /**
   * Needs the id that the backend gives, which `initiate_call` does not have yet. ICE candidates
   * that the caller gathers before the id is known have to wait.
   */
  webrtc_signal: CallSignal
  end_call: CallEnd

  // Games
  match_join: MatchRef
  match_leave: MatchLeave
  /**
   * This name and the three after it also come in from the server, there with payload types of
   * their own.
   */
  match_ping: MatchRef
  match_score: MatchScore
  match_input: MatchInput
  match_finish: MatchFinish

  // Live
  'live:join': live.LiveRoom
  'live:leave': live.LiveRoom
  'live:preview_join': live.LiveRoom
  'live:preview_leave': live.LiveRoom
  'live:host_heartbeat': live.LiveRoom
  'live:chat_message': live.LiveLine
  'live:send_gift': live.LiveGiftRequest
  'live:thank_sender': live.LiveTarget
  'live:raise_hand': live.LiveRoom
  'live:lower_hand': live.LiveRoom
  'live:invite_guest': live.LiveTarget
  'live:cancel_invite': live.LiveTarget
  'live:guest_response': live.LiveGuestResponse
  'live:remove_guest': live.LiveTarget
}
