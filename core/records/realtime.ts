import type { TrustTier } from './profile.ts'

/** Verdict of a face or identity check, as the realtime event `verification_result` carries it. */
export interface VerificationResult {
  result: string
  type: string
  rejection_reason?: string | null
  retryable?: boolean
  old_score?: number
  new_score?: number
  delta?: number
  tier?: TrustTier
  tier_crossed?: boolean
}

/** A game match that is ready to play. */
export interface MatchReady {
  match_id: string
  game: string
  opponent?: { nick_name?: string; avatar?: string | null }
}

/** A game challenge between two people. */
export interface GameInvite {
  id: string | number
  from: string
  avatar?: string | null
  from_profile_secure_id?: string
  game: string
  game_id?: string
  game_label?: string
}
