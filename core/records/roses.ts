import type { TrustTier } from './profile.ts'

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

/** A place in the week's ranking of people by the roses that they received. */
export interface RoseLeaderboardEntry {
  /** 1 is the top. */
  rank: number
  profile_secure_id?: string | null
  display_name?: string | null
  avatar_url?: string | null
  trust_tier?: TrustTier | null
  rose_count?: number
  is_rose_king?: boolean
}
export interface RoseLeaderboard {
  /** Of one page, best first. */
  leaderboard: RoseLeaderboardEntry[]
  page: number
  /** Entries of all pages. */
  total: number
  /** Calendar days: "2026-03-02". */
  week_start: string
  week_end: string
  /** Of whoever is signed in. */
  my_settings?: { show_on_leaderboard: boolean }
}
