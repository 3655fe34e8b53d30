import type { DateWish } from './requests.ts'

/** What an invitation still lacks, in the order of the form. */
export function wishFault({ time, place }: Pick<DateWish, 'time' | 'place'>): string | undefined {
  if (!time) return 'Please pick a date and time'
  if (!place.trim()) return 'Please enter a location'
}
