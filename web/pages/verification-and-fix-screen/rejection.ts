import type { IdVerificationStatus } from '#core/records/verification.ts'

const RETRIES = 3
const HOUR = 3600_000

/** Words of a reason that a new photo can do something about. */
const RETRYABLE_KEYWORDS = [
  'blurry',
  'blur',
  'poor quality',
  'image quality',
  'document expired',
  'expired',
  'unreadable',
  'bad_photo_quality',
  'bad_image_quality',
  'expired_document',
]

const isRetryable = (reason: string) =>
  RETRYABLE_KEYWORDS.some(keyword => reason.toLowerCase().includes(keyword))

/** What the page says of a refused document, and what can be done about it. */
export interface Rejection {
  title?: string
  reason?: string
  retriesUsed?: string
  /** `wait`: a new photo would help, but not today. `unknown`: nothing is known so far. */
  way: 'retake' | 'wait' | 'restart' | 'unknown'
  waitingTime?: string
}

export function rejectionOf(status: Partial<IdVerificationStatus>, now = Date.now()): Rejection {
  const reason = status.rejection_reason || ''
  const retryable = typeof status.retryable === 'boolean' ? status.retryable : isRetryable(reason)
  const left = status.retries_remaining ?? RETRIES
  return {
    title: retryable ? 'Government ID — Retryable Issue' : undefined,
    reason: reason.length <= 120 ? reason : 'Document verification failed. Please retake your photo.',
    retriesUsed:
      typeof status.retry_count === 'number' ? `${status.retry_count} of ${RETRIES} retries used` : undefined,
    way: !retryable ? 'restart' : left > 0 ? 'retake' : left === 0 ? 'wait' : 'restart',
    waitingTime: formatHoursUntil(status.retry_reset_at, now),
  }
}

/** "2 hours" for 90 minutes. */
export function formatHoursUntil(time: string | null | undefined, now = Date.now()): string {
  const end = Date.parse(time ?? '')
  if (Number.isNaN(end)) return '24 hours'
  const hours = Math.ceil((end - now) / HOUR)
  if (hours <= 0) return 'soon'
  return hours === 1 ? '1 hour' : `${hours} hours`
}
