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
}

export interface GiftWallet {
  balance_cents: number
  balance_formatted?: string
  /** Earned with gifts received. */
  points_balance: number
  points_formatted?: string
}

/** Body of POST `/api/gifts/send`. */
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
