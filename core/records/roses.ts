/** Body of POST `/api/roses`. */
export interface RoseSendRequest {
  recipient_profile_secure_id: string
  quantity: number
  /** 0 to 100, on top of the roses. */
  tip_coins: number
}

/** Realtime event `rose_received`. The fields from `quantity` on come with a bouquet. */
export interface RoseReceived {
  is_bouquet: boolean
  sender_name: string
  quantity?: number
  free_roses_earned?: number
  message?: string | null
}

/** Realtime event `rose_bloomed`: a rose that the person received has earned them trust. */
export interface RoseBloomed {
  rose_id: number | string
  trust_bonus?: number
}

/** Realtime event `rose_blooming`. */
export interface RoseBlooming {
  rose_id: number | string
  progress_pct: number
}
