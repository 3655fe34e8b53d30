import type { TrustTier } from './profile.ts'

export interface ConsentRecord {
  consent_type: 'biometric' | 'functional' | 'analytics' | 'marketing'
  granted: boolean
  withdrawn: boolean
}

/** Reply to one camera frame of a face check. */
export interface LivenessFrameResult {
  blink_detected: boolean
  head_tilt_detected: boolean
  frames_analyzed: number
  liveness_passed: boolean
  /** With a pass, now and then. */
  score?: number
}

export type IdDocumentType = 'passport' | 'drivers_license' | 'national_id'

interface OnePhoto {
  id_image: string
  format: 'base64'
}
/**
 * Photos of an identity document, as data URLs. Signing up in the app sends both sides; later one photo is enough, and
 * the site doesn't ask which document it shows.
 */
export type IdVerificationRequest =
  OnePhoto | ({ document_type: IdDocumentType } & (OnePhoto | { front_image: string; back_image?: string }))

/** Whether an identity service takes the document over. `mock`: it doesn't, the page takes the photo. */
export interface IdVendorSession {
  applicantId: string
  mock?: boolean
  /** Opens the service's own page script. */
  token?: string
}
export interface IdVendorStatus {
  /** "approved", "rejected" or "failed"; anything else is still in review. */
  status: string
  reason?: string
}

/** State of the check of an identity document. */
export interface IdVerificationStatus {
  status: 'approved' | 'verified' | 'pending' | 'rejected' | 'failed' | 'not_started'
  message?: string
  auto_approved?: boolean
  rejection_reason?: string | null
  retryable?: boolean
  retries_remaining?: number
  retry_count?: number
  retry_reset_at?: string | null
}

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
