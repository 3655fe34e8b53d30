import type { AvailabilitySlot, WeeklyAvailability } from '../records/dates.ts'
import { asRecord } from './as-record.ts'

/** People who still have to answer an invitation, by profile secure id. */
export function pendingReceivers(reply: unknown): string[] {
  const { profile_secure_ids, user_ids } = asRecord(reply) ?? {}
  const ids = Array.isArray(profile_secure_ids) ? profile_secure_ids : user_ids
  return Array.isArray(ids) ? ids.filter(id => typeof id === 'string') : []
}

/**
 * When the slots of somebody's week begin within the next seven days, in the order of the slots. One of today is over
 * from its first hour on.
 */
export function upcomingTimes(week: WeeklyAvailability | null | undefined, now: Date): Date[] {
  const slots = (week ?? []).filter(
    (slot): slot is AvailabilitySlot => !('flexible' in slot && slot.flexible),
  )
  return slots.flatMap(({ week_day, slot_start }) => {
    const days = (week_day - now.getDay() + 7) % 7
    const [hour, minute] = (slot_start || '18:00').split(':').map(Number)
    if (!days && now.getHours() >= (slot_start ? hour! : 0)) return []
    const time = new Date(now)
    time.setDate(now.getDate() + days)
    time.setHours(hour!, minute || 0, 0, 0)
    return time > now ? time : []
  })
}
