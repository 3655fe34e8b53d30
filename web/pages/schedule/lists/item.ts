/*
 * Turns the records of invitations and dates into cards of one shape, which lists and dialog can
 * show alike. The context field tells the kinds apart and lets TypeScript narrow the union. Each
 * card keeps its record in _raw, for what the shared fields leave out. An id belongs to an
 * invitation or to a date, depending on the context.
 */
import type { DateInvitation, DateLocation, ScheduledDate } from '#core/records/dates.ts'
import { formatDate, formatTime } from '../format.ts'

interface Shown {
  id: number
  title: string
  subtitle: string
  /** The day of a date; of an invitation, when it was sent. */
  date: string
  location: string
  status: string
  image: string
  /** The secure id of the partner's profile. */
  other_user_id?: string | null
  /** What the lists are sorted by. */
  created_at: string
}
export interface ReceivedItem extends Shown {
  context: 'INVITATION'
  message: string | null
  proposed_times: string[]
  proposed_locations: DateLocation[]
  _raw: DateInvitation
}
export interface DateItem extends Shown {
  context: 'SCHEDULED' | 'PAST'
  /**
   * The same moment twice: time is written for the reader, selected_time is the record's own text,
   * to parse and compare.
   */
  time: string
  selected_time: string
  selected_location: DateLocation | null
  other_user_nickname: string
  _feedbackSubmitted: boolean
  /** Actions write into it, so that a change shows at once. */
  _raw: ScheduledDate
}
export interface SentItem extends Shown {
  context: 'SENT'
  receiver_is_verifying: boolean
  _raw: DateInvitation
}
/** What the lists and the dialog show, whatever it comes from. */
export type ScheduleItem = ReceivedItem | DateItem | SentItem

/**
 * Missing lists become empty ones, so readers needn't check for null: the card then says "0
 * Proposed Spots".
 */
export const receivedItem = (record: DateInvitation): ReceivedItem => ({
  id: record.invitation_id,
  context: 'INVITATION',
  title: `Invitation from ${record.sender_nickname}`,
  subtitle: 'New Request',
  date: formatDate(record.created_date),
  location: `${record.locations?.length ?? 0} Proposed Spots`,
  status: record.status || 'Pending',
  image: record.image || '',
  message: record.message,
  proposed_times: record.proposed_datetimes ?? [],
  proposed_locations: record.locations ?? [],
  other_user_id: record.sender_profile_secure_id,
  created_at: record.created_date,
  _raw: record,
})

/**
 * A completed date is over even before its time. Otherwise the start decides, so a date cancelled
 * for three hours from now is still ahead. A datetime that can't be parsed gives NaN, which is
 * never less than now, so it counts as ahead too.
 */
export const isOver = ({ status, datetime }: ScheduledDate, now: number) =>
  status === 'Completed' || Date.parse(datetime) < now

/**
 * The context is settled with the now that is passed in and stays until the card is built again.
 * Here created_at holds the start of the date, because the lists sort by it.
 */
export const dateItem = (record: ScheduledDate, isRated: boolean, now: number): DateItem => ({
  id: record.scheduled_date_id,
  context: isOver(record, now) ? 'PAST' : 'SCHEDULED',
  title: `Date with ${record.other_user_nickname}`,
  subtitle: record.status,
  date: formatDate(record.datetime),
  time: formatTime(record.datetime),
  location: record.location?.name || 'TBD',
  status: record.status || 'Scheduled',
  image: record.other_user_avatar || '',
  selected_time: record.datetime,
  selected_location: record.location,
  other_user_id: record.other_user_profile_secure_id,
  other_user_nickname: record.other_user_nickname,
  created_at: record.datetime,
  _feedbackSubmitted: isRated,
  _raw: record,
})

/**
 * Of several proposed places the card names the first.
 */
export const sentItem = (record: DateInvitation): SentItem => ({
  id: record.invitation_id,
  context: 'SENT',
  title: `To ${record.receiver_nickname}`,
  subtitle: record.status,
  date: formatDate(record.created_date),
  location: record.locations?.[0]?.name || 'TBD',
  status: record.status || 'Pending',
  image: record.image || '',
  other_user_id: record.receiver_profile_secure_id,
  receiver_is_verifying: !!record.receiver_is_verifying,
  created_at: record.created_date,
  _raw: record,
})

/**
 * Dates ahead and dates over both count; callers may then read fields that invitations lack.
 */
export const isDate = (item: ScheduleItem): item is DateItem =>
  item.context === 'SCHEDULED' || item.context === 'PAST'
