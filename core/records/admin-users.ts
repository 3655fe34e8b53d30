import type { AdminReport, Standing } from './moderation.ts'
import type { TrustHistoryEntry } from './trust.ts'

/** Somebody as administrators see them in a list. */
export interface AdminUser {
  user_id: number
  profile_secure_id?: string
  nickname?: string
  email?: string
  photo_url?: string | null
  created_date?: string
  trust_tier?: string
  /** 0 to 100. */
  trust_score?: number
  standing?: Standing
  /** Of a suspension that is running. */
  suspended_until?: string | null
  is_admin?: boolean
  /** Bait for scammers. */
  is_honey_pot?: boolean
  /** Reports against them that nobody has decided yet. */
  pending_reports?: number
  /** Messages of theirs at which the moderation has stopped, and that nobody has looked at yet. */
  flagged_messages?: number
}

/** Reply of GET `/api/admin/users` and `/api/admin/users/flagged`. */
export interface AdminUserPage {
  users?: AdminUser[]
  total_count?: number
}

/** A time for which somebody was kept out. */
export interface Suspension {
  kind: 'suspension' | 'ban'
  reason?: string | null
  created_date?: string
  /** A ban has no end. */
  until?: string | null
  by?: string | null
  /** Of one that was ended early. */
  lifted_date?: string | null
  lifted_by?: string | null
  lifted_reason?: string | null
}

/** Reply of GET `/api/admin/users/{user_id}`. */
export interface AdminUserDetail extends AdminUser {
  is_permanently_banned?: boolean
  reports_against?: AdminReport[]
  reports_filed?: AdminReport[]
  trust_history?: TrustHistoryEntry[]
  suspension_history?: Suspension[]
}

/** A change of somebody's trust score. Older ones may lack a score. */
export type TrustChange = Partial<TrustHistoryEntry>

type UserRecord = Omit<AdminUser, 'user_id'> & { user_id?: number; id?: number }

/**
 * Reply of GET `/api/admin/users/by-secure-id/{profile_secure_id}/moderation-history`. It may be the user by itself, and
 * name the changes `history`.
 */
export interface ModerationHistory extends Partial<UserRecord> {
  user?: UserRecord
  trust_score_history?: TrustChange[]
  history?: TrustChange[]
}
