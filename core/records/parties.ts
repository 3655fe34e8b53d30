/** A party in a list. Older records name their fields the other way. */
export interface Party {
  party_id: number
  party_title: string
  /** A local time, without a zone: "2025-03-08T21:00:00". */
  party_date: string | null
  address: string | null
  media_url: string | null
  is_exclusive: boolean
  attendee_count: number
  PartyId?: number
  PartyName?: string
  PartyDate?: string
  Address?: string
  MediaUrl?: string
  AttendeeCount?: number
}

/** Body of POST `/api/party/nearby`. */
export interface NearbyRequest {
  latitude: number
  longitude: number
  radius_miles: number
}
