/*
 * Reads and writes the person's weekly availability. The reply is typed as unknown, so whoever
 * reads it must check its form.
 */
import type { AvailabilitySlot } from '#core/records/dates.ts'
import { ask } from '#web/settings/ask.ts'

const AVAILABILITY = '/api/schedule/availability/me'

export const fetchAvailability = async (): Promise<unknown> => (await ask('GET', AVAILABILITY)).json()
export const sendAvailability = (week: { flexible: boolean; slots: AvailabilitySlot[] }) =>
  ask('PUT', AVAILABILITY, week)
