export interface GiftCatalogItem {
  id: number
  /** Also the key of the gift's artwork. */
  name: string
  emoji: string
  price_cents: number
  price_formatted?: string
  description?: string | null
  glow_color?: string
  g2_color?: string
  /** How large it shows in a live room. */
  tier?: GiftTier
}
export type GiftTier = 'float' | 'banner' | 'takeover'

export interface GiftWallet {
  balance_cents: number
  balance_formatted?: string
  /** Earned with gifts received. */
  points_balance: number
  points_formatted?: string
}

/** A gift that was bought to be given later. */
export interface InventoryItem {
  inventory_id: number
  /** Of the catalog. */
  item_id: number
  item_name: string
  item_emoji: string
  quantity: number
  /** Of one copy. */
  price_cents?: number
}

/** Somebody to whom the shop can send a gift. */
export interface GiftRecipient {
  profile_secure_id: string
  nick_name: string
  avatar?: string | null
}

/** Body of POST `/api/gifts/send` and `/api/gifts/send-from-inventory`. */
export interface GiftSendRequest {
  receiver_profile_secure_id: string
  item_id: number
  message?: string
  /** The id of the sender's own chat message about this gift, so that the chat knows the server's copy. */
  client_id?: string
}

export interface GiftSendResult {
  gift_transaction_id: number | string
  item_emoji: string
  item_name: string
  amount_cents: number
  /** "delivered" when absent. */
  status?: string
  sender_balance_cents: number
}

/** A line of the wallet's history. Amounts are told without a sign. */
export interface WalletTransaction {
  wallet_transaction_id: number
  type: 'gift_sent' | 'gift_received' | 'cash_out' | (string & {})
  type_label: string
  /** It added to coins or points. */
  is_credit: boolean
  amount_display: string
  balance_after_display?: string
  created_at: string
  item_emoji?: string | null
  item_name?: string | null
  counterparty_name?: string | null
  counterparty_avatar?: string | null
  message?: string | null
}

/** A gift that the person sent or received. */
export interface GiftHistoryEntry {
  gift_transaction_id: number | string
  counterparty_profile_secure_id?: string | null
  counterparty_name?: string | null
  counterparty_avatar?: string | null
  item_name: string
  item_emoji: string
  amount_cents: number
  /** An "accepted" gift has earned its receiver points. */
  status: string
  message?: string | null
  /** Of a rose: whether it has opened. */
  is_bloomed?: boolean | null
  /** 0 to 100. */
  bloom_progress?: number | null
  created_at: string
}
export interface GiftHistory {
  received: GiftHistoryEntry[]
  sent: GiftHistoryEntry[]
}

/** Answer to points that are to be turned into money. */
export interface CashoutResult {
  /** "paid" when it was approved at once. */
  status: string
  payout_formatted: string
}
export interface CashoutRequest extends CashoutResult {
  cashout_request_id: number
  points_requested: number
  /** "paid", "pending", "processing" or "rejected". */
  status: string
  created_at?: string | null
}

/** Realtime event `gift_cascade`: a spectacular gift was sent nearby. */
export interface GiftCascade {
  item_emoji: string
  message: string
}

/** Realtime event `gift_received`. */
export interface GiftReceived {
  sender_name: string
  item_emoji: string
  item_name: string
  amount_cents?: number
}

/** A gift as administrators edit it, in the shop or out of it. */
export interface AdminGiftItem {
  id: number
  emoji: string
  name: string
  description?: string | null
  price_cents: number
  /** The shop's order, the lowest first. */
  sort_order?: number | null
  /** People see it and can send it. */
  is_active?: boolean
  created_date?: string | null
}
/** Body of POST and PATCH `/api/admin/gifts/items`. What is left out stays as it is. */
export type AdminGiftItemWrite = Pick<AdminGiftItem, 'emoji' | 'name' | 'price_cents' | 'sort_order'> & {
  description?: string
  /** Only of a change: a new gift is in the shop. */
  is_active?: boolean
}
