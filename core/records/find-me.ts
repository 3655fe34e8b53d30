import type { TrustTier } from './profile.ts'

/** A short word on what somebody is up to. Its name is what is stored and searched. */
export interface FindMeStatus {
  name: string
  emoji?: string
}
/** By category, both in the order in which they are shown. */
export type FindMeStatusCatalog = Record<string, FindMeStatus[]>

/** Backends give statuses by their names or whole. */
export type GivenStatus = string | FindMeStatus

/** Somebody who is open to meet. Of two names for one thing, the first one counts. */
export interface FindMeUser {
  profile_secure_id: string
  nick_name?: string | null
  age?: number | null
  gender?: string | null
  /** Miles. */
  distance?: number | null
  lat?: number | null
  lng?: number | null
  primary_photo_url?: string | null
  photo_url?: string | null
  statuses?: GivenStatus[] | null
  activity_statuses?: GivenStatus[] | null
  top_statuses?: GivenStatus[] | null
  trust_tier?: TrustTier | null
  /** Ready to be shown. */
  height_display?: string | null
  skin_tone?: string | null
  bio?: string | null
  about?: string | null
  /** A few words; `now` for somebody who is there. */
  last_online?: string | null
}
