export type ReportType = 'Scam' | 'Catfish' | 'Harassment' | 'FakePhotos' | 'NoShow' | 'Other'

/** What the moderation of messages found in one. */
export type ModerationCategory =
  | 'financial_scam'
  | 'financial_request'
  | 'phone_sharing'
  | 'social_media_redirect'
  | 'platform_evasion'
  | 'contact_redirect'
  | 'fake_identity'
  | 'grooming'
  | 'sexual_content'
  | 'harassment'
  | 'general'

/** Body of POST `/api/trust/report`. One of the two ids names the person. */
export interface UserReport {
  report_type: ReportType
  description: string | null
  evidence_urls: string[] | null
  reported_user_id?: number
  reported_profile_secure_id?: string
}
