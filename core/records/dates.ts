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
  /** The other side's photo. */
  image?: string | null
}

/** Says which invitation an event is about. */
export interface DateInvitationNotice {
  invitation_id: number
  sender_nickname?: string
}

/** When somebody is free every week. Times are `HH:MM`. */
export interface AvailabilitySlot {
  /** Sunday is 0. */
  week_day: number
  slot_start: string
  slot_end: string
}
/** Reply of `/api/schedule/availability/me`. */
export type WeeklyAvailability = AvailabilitySlot[] | [{ flexible: true }]

/** A date that two people have agreed on, as one of them sees it. */
export interface ScheduledDate {
  scheduled_date_id: number
  other_user_nickname: string
  other_user_profile_secure_id?: string | null
  other_user_avatar?: string | null
  datetime: string
  location: DateLocation | null
  status: 'Scheduled' | 'Completed' | 'Cancelled'
  gifts_received_count?: number
  /** Whether this person had asked the other one out. Whoever was asked writes the meeting details. */
  is_sender?: boolean
  direction_instructions?: string | null
  appearance_description?: string | null
  meeting_details_set_by?: string | null
  /** `NoShow`, `Ghost` or another word. */
  cancellation_reason?: string | null
  cancelled_by?: string | null
}
export type MeetingDetails = Pick<
  ScheduledDate,
  'direction_instructions' | 'appearance_description' | 'meeting_details_set_by'
>

/** Reply of `/api/schedule/scheduled/{id}/export-calendar`. */
export interface CalendarExport {
  /** A whole iCalendar document. */
  ics_content?: string
  filename?: string
  google_calendar_url?: string
}

/** Body of POST `/api/schedule/scheduled/{id}/discreet-help`. */
export interface DiscreetHelpRequest {
  latitude: number | null
  longitude: number | null
  /** Where the date takes place. */
  location_context: DateLocation | null
}
