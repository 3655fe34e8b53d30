import type { DateInvitationRequest } from '#core/records/dates.ts'
import { personal } from '../session/personal.ts'
import { toInstant } from './local-time.ts'

/** What a person fills in to ask somebody out. */
export interface DateWish {
  /** Local, as the date field has it. */
  time: string
  place: string
  address: string
  message: string
}
export const emptyWish = (): DateWish => ({ time: '', place: '', address: '', message: '' })

/** What a trust gate kept back, by the other person's number. It is there again when the person comes from the gate. */
export const heldWishes = personal(() => new Map<number, DateWish>())

/** What an invitation still lacks, in the order of the form. */
export function wishFault({ time, place }: Pick<DateWish, 'time' | 'place'>): string | undefined {
  if (!time) return 'Please pick a date and time'
  if (!place.trim()) return 'Please enter a location'
}

/** Time, place and note as the backend takes them. */
export function proposalOf(wish: DateWish) {
  const name = wish.place.trim()
  return {
    proposed_datetimes: [toInstant(wish.time)],
    locations: [{ name, address: wish.address.trim() || name }],
    message: wish.message.trim() || null,
  }
}
export const invitationTo = (receiver_id: number, wish: DateWish): DateInvitationRequest => ({
  receiver_id,
  ...proposalOf(wish),
})
