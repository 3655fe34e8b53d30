export interface DateLocation {
  name: string
  address: string
  lat?: number | null
  lng?: number | null
}

/** Body of POST `/api/schedule/invitations`. At least one of the ids names the person. */
export interface DateInvitationRequest {
  receiver_id?: number
  receiver_profile_secure_id?: string
  proposed_datetimes: string[]
  locations: DateLocation[]
  message?: string | null
  from_chat?: true
}

/** Reply of `/api/schedule/mutual-availability/{profile secure id}`. */
export interface MutualAvailability {
  found: boolean
  slots: { datetime: string; label: string }[]
}

/** An invitation as its receiver and its sender list it: each record names the other side. */
export interface DateInvitation {
  invitation_id: number
  status: 'Pending' | 'Accepted' | 'Rejected' | 'Withdrawn'
  proposed_datetimes: string[]
  locations: DateLocation[]
  message: string | null
  created_date: string
  sender_nickname?: string
  sender_profile_secure_id?: string
  receiver_nickname?: string
  receiver_profile_secure_id?: string
  receiver_is_verifying?: boolean
}

/** Says which invitation an event is about. */
export interface DateInvitationNotice {
  invitation_id: number
  sender_nickname?: string
}
