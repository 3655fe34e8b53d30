import type { UserSettings } from '../records/settings.ts'
import { defaultSettings } from './defaults.ts'

/** Everything that a person can set. */
export type Settings = Omit<UserSettings, 'id'>

/** Where null is a choice. Elsewhere it says as little as a missing value. */
const emptiable = ['quiet_hours_start', 'quiet_hours_end', 'quiet_hours_timezone', 'preferred_gender']

/** The settings that the backend tells, each of its own kind. For those that it leaves out, `defaultSettings` hold. */
export function settingsIn(reply: unknown): Partial<UserSettings> {
  const record = Object(Object(reply).settings ?? reply)
  const found: Record<string, unknown> = record.id === undefined ? {} : { id: record.id }
  for (const [name, otherwise] of Object.entries(defaultSettings)) {
    const value = record[name]
    if (emptiable.includes(name)) {
      if (value !== undefined) found[name] = value || null
    } else if (value === undefined || value === null || value === '') continue
    else if (typeof otherwise === 'boolean') found[name] = !!value
    else if (typeof otherwise !== 'number') found[name] = value
    else if (Number.isFinite(Number(value))) found[name] = Number(value)
  }
  // Older records name the policy by the explorer's former name.
  if (record.discovery_call_policy) found.explorer_call_policy ??= record.discovery_call_policy
  return found
}

/**
 * Whether the record is the person's own. Otherwise defaults stand in for one that could not be read: a whole form
 * must not be saved over them.
 */
export const isLoaded = ({ id }: Partial<UserSettings>): boolean => !!id
