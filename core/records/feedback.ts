/** Body of POST `/api/feedback/date/{id}`. */
export interface DateFeedback {
  /** 1 to 5. */
  overall_rating: number
  was_respectful: boolean
  was_on_time: boolean
  matched_photos: boolean
  would_meet_again: boolean | null
  comment: string | null
}

/** Body of POST `/api/feedback/party/{id}`. */
export interface PartyFeedback {
  /** 1 to 5. */
  rating: number
  was_party_real: boolean
  host_was_friendly: boolean
  matched_description: boolean
  would_attend_again: boolean | null
  comment: string | null
}
