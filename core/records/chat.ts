import type { DateLocation } from './dates.ts'
import type { OnlineStatus } from './discovery.ts'
import type { VerificationBadges } from './people.ts'

export type ChatMessageType =
  | 'text'
  | 'image'
  | 'file'
  | 'voice_message'
  | 'gif'
  | 'sticker'
  | 'location'
  | 'gift'
  | 'schedule_invitation'
  | 'game_invite'
  | 'call_log'

/** How far a message has come. The first two and the last two are only known on the sender's device. */
export type MessageStatus = 'sending' | 'queued' | 'sent' | 'delivered' | 'read' | 'failed' | 'scheduled'

/** One message of any kind: in a conversation, as the reply to sending it, and in the event `new_message`. */
export interface ChatMessage {
  /** Text as long as the backend has not answered. */
  id: number | string
  /** Some replies name the id so. */
  message_id?: number
  /** Made by the sending device. Only the reply to it and the sender's own copies carry it. */
  client_id?: string
  sender_id: number
  recipient_id: number
  sender_profile_secure_id?: string
  recipient_profile_secure_id?: string
  sender_name?: string
  sender_avatar?: string | null
  /** The text, or what the kind writes there: "File: name.jpg", "Voice: 8", an address, an emoji, JSON. */
  content: string
  message_type?: ChatMessageType
  status?: MessageStatus
  created_at?: string
  delivered_at?: string | null
  read_at?: string | null
  file_id?: number | string
  file_name?: string
  /** A game challenge keeps its `GameInviteData` here, as JSON. */
  file_url?: string | null
  latitude?: number
  longitude?: number
  /** Can be looked at once. */
  is_self_destruct?: boolean
  /** Old messages have bare emoji. */
  reactions?: (MessageReaction | string)[]
  gift_data?: ChatGiftEntry | null
  gifts?: ChatGiftEntry[] | null
  /** The same on messages that come as they were sent. */
  gift_data_array?: ChatGiftEntry[] | null
  invitation_data?: ChatInvitationData | null
  game_invite_status?: 'pending' | 'accepted' | 'completed' | 'declined' | 'expired' | null
  reply_to_id?: number | null
  reply_data?: ReplyPreview | null
  delivered?: boolean
  risk_flag?: boolean
  /** True on the copy that goes back to the sender's own windows. */
  is_echo?: boolean

  // What the device adds for itself; none of it is sent.

  is_mine?: boolean
  /** Where a voice note lies while it is being sent. */
  voiceBlobUrl?: string
  /** A look at what can be looked at once has been taken since the thread was loaded. */
  _revealed?: boolean
  /** This challenge is being accepted. */
  _gameAccepted?: boolean
}

/** Body of POST `/api/messages/send`. */
export interface SendMessageRequest {
  recipient_id: number
  content: string
  message_type: ChatMessageType
  client_id?: string
  reply_to_id?: ChatMessage['id']
}

/** One entry of `/api/messages/conversations`, newest first. */
export interface ConversationSummary {
  other_user_id: number
  other_profile_secure_id: string
  other_user_name: string
  /** Absolute, `data:`, relative to the API's address, or empty. */
  other_user_avatar: string
  /** As `previewTextForMessage` words it. */
  last_message_content: string
  last_message_time: string
  unread_count: number
  online: boolean
  status: OnlineStatus
  in_call: boolean
}

/** A text that the backend sends at its time. */
export interface ScheduledMessage {
  scheduled_message_id: number
  content: string
  /** UTC. */
  scheduled_at: string
}

/** What the backend thinks of a conversation, from `/api/education/chat-context/{user id}`. */
export interface ChatRiskContext {
  risk_level?: 'low' | 'moderate' | 'elevated' | 'high'
  banner_text?: string
  /** It cannot be closed. */
  show_persistent?: boolean
}

export interface MessageReaction {
  emoji: string
  count?: number
  user_ids: number[]
}

export interface ReplyPreview {
  id: ChatMessage['id']
  content: string
  message_type?: ChatMessageType
  is_mine: boolean
}

export interface ChatInvitationData {
  invitation_id: number
  status: 'Pending' | 'Accepted' | 'Rejected' | 'Cancelled'
  proposed_datetimes: string[]
  locations: DateLocation[]
  message: string | null
}

export interface GameInviteData {
  invite_id: number | string
  game_id: string
  game_label: string
}

export interface ChatGiftEntry {
  gift_transaction_id?: number | string
  gift_id?: number | string | null
  item_emoji: string
  item_name: string
  amount_cents: number
  note?: string | null
  /** All but "pending" and "declined" count as delivered. */
  status?: string
  opened?: boolean
  opened_at?: string | null
}

/** `typing` and `stop_typing`, as the writing side sends them. */
export interface TypingSignal {
  recipient_id: number
}
/** `user_typing` and `stop_typing`, as the other side hears them. */
export interface TypingNews {
  user_id: number
  userId?: number
}

/** Names one message. Readers also take the other two names, which older payloads have. */
export interface MessageNotice {
  message_id: number
  id?: number
  messageId?: number
}
export interface MessageSent extends MessageNotice {
  delivered: boolean
}
export interface MessageStatusChange extends MessageNotice {
  status: MessageStatus
}
export interface MessageStatusBatch {
  message_ids: number[]
  status: MessageStatus
}
export interface MessageReactionUpdate extends MessageNotice {
  /** All that the message has now. */
  reactions: MessageReaction[]
}

/** The backend finds a message suspicious. */
export interface MessageSafetyAlert extends MessageNotice {
  title?: string
  warning?: string
  category?: string
  /** "contact_redirect", "financial_request", "personal_info_request" or "general". */
  detection_category?: string
  confidence_pct?: number
  sender_id?: number
  /** The copy that goes to whoever wrote the message. */
  for_sender?: boolean
  sender_trust_signals?: SenderTrustSignals | null
  /** What a report of the message should carry. */
  report_context?: {
    message_id?: number
    category?: string
    sender_user_id?: number | null
    excerpt?: string
  } | null
}
export interface SenderTrustSignals {
  tier: string
  badges: VerificationBadges
  account_age_days: number
  completed_dates: number
}

/** A call was written into the conversation of these two: who called, and who was called. */
export interface CallLogNotification {
  senderId: number
  recipientId: number
  // Names in older payloads.
  caller_id?: number
  callerId?: number
  callee_id?: number
  calleeId?: number
}

export interface UnreadCount {
  /** Of all conversations together. */
  unread_count: number
}
