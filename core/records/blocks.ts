/** Body of POST `/api/block`. */
export interface BlockRequest {
  profile_secure_id: string
  reason: string
  evidence_url?: string | null
}

/** One of the people whom the signed-in person has blocked. */
export interface BlockedUser {
  profile_secure_id: string
  nickname: string
  profile_image: string | null
  blocked_at: string
}
