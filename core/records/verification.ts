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
