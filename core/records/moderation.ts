import type { ReportType } from './reports.ts'

/** What administrators hear as it happens. */
export type ModerationAlert = { timestamp: string } & (
  | {
      type: 'new_report'
      report_id: number
      reporter_nickname: string
      reported_nickname: string
      report_type: string
    }
  | { type: 'ai_action'; reported_user_id: number; action: string; reasoning: string; model: string }
)

export type ReportStatus =
  'pending' | 'dismissed' | 'action_taken' | 'actioned' | 'reviewed_dismissed' | 'reviewed_actioned'

/** Whether somebody may use the service. */
export type Standing = 'active' | 'suspended' | 'banned'

/** What one person told of another, as administrators see it. */
export interface AdminReport {
  report_id: number
  report_type: ReportType | (string & {})
  status: ReportStatus | (string & {})
  /** Reports against the same person. */
  report_count?: number
  created_date?: string
  description?: string | null
  /** Pictures that the reporter has sent. */
  evidence_urls?: string[] | null

  reported_user_id: number
  reported_profile_secure_id?: string
  reported_nickname?: string
  reported_photo_url?: string | null
  reported_trust_tier?: string
  reported_since?: string
  reported_standing?: Standing
  reporter_user_id?: number
  reporter_profile_secure_id?: string
  reporter_nickname?: string
  /** Reports that the same person has written. */
  reporter_count?: number

  /** Of a decided one. */
  reviewed_by?: string | null
  reviewed_date?: string | null
  admin_note?: string | null
}

/** Reply of GET `/api/admin/reports`. */
export interface AdminReportPage {
  reports: AdminReport[]
  total_count: number
}
/** Reply of GET `/api/admin/reports/v2`. */
export interface ReportQueuePage {
  items?: AdminReport[]
  total?: number
  pending_count?: number
}
/** Body of POST `/api/admin/reports/{id}/review`. */
export interface ReportReviewRequest {
  outcome: string
  admin_note: string | null
}

/** How the service is doing: each figure of the last seven days with that of the seven days before. */
export interface AdminStats {
  total_users?: number
  new_users?: number
  new_users_previous?: number
  new_reports?: number
  new_reports_previous?: number
  pending_reports?: number
}
/** The same for what the moderation of messages has found. */
export interface ModerationStats {
  /** 0 to 1: of all flags that were looked at. */
  false_positive_rate?: number | null
  false_positive_rate_previous?: number | null
  unreviewed_count?: number
  unreviewed_count_previous?: number
}

/** A message that the moderation has found fault with. */
export interface ModerationFlag {
  flag_id: number
  category: string
  source: 'regex' | 'llm' | (string & {})
  /** 0 to 1. */
  confidence: number
  reviewed_by_admin?: boolean
  review_outcome?: 'confirmed' | 'false_positive' | (string & {}) | null
  created_date?: string
  user_id?: number
  nickname?: string
  profile_secure_id?: string
}
export interface ModerationFlagPage {
  flags?: ModerationFlag[]
  total_count?: number
}
export interface FlaggedMessage {
  content?: string | null
  sent_at?: string | null
}

/** Reply of the first half of a step-up, and of the second. */
export interface StepUpPassword {
  mfa_token: string
}
export interface StepUpSession {
  mfa_session_token: string
}

/** An administrator's authenticator: whether there is one, and the address that a new one reads its secret from. */
export interface AuthenticatorStatus {
  mfa_enabled?: boolean
}
export interface AuthenticatorSetup {
  otpauth_uri: string
}
