import type { AvailabilitySlot } from '#core/records/dates.ts'
import type { Settings } from '#core/settings/from-reply.ts'
import { ask } from '#web/settings/ask.ts'

const SETTINGS = '/api/profile/settings/me'
const AVAILABILITY = '/api/schedule/availability/me'

export const fetchSettings = async (): Promise<unknown> => (await ask('GET', SETTINGS)).json()
export const sendSettings = (changes: Partial<Settings>) => ask('PUT', SETTINGS, changes)

export const fetchAvailability = async (): Promise<unknown> => (await ask('GET', AVAILABILITY)).json()
export const sendAvailability = (week: { flexible: boolean; slots: AvailabilitySlot[] }) =>
  ask('PUT', AVAILABILITY, week)
