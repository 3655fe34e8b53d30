import { defaultSettings } from '#core/settings/defaults.ts'
import { type Settings, settingsIn } from '#core/settings/from-reply.ts'

/** What this page shows and saves. */
const names = [
  'max_distance',
  'min_age',
  'max_age',
  'preferred_gender',
  'explorer_show_in_search',
  'explorer_paused',
  'explorer_mode',
  'explorer_intent_match_only',
  'explorer_hide_low_trust',
  'explorer_first_message_policy',
  'explorer_call_policy',
  'explorer_hide_sugar_dating',
  'explorer_show_risk_warnings',
  'liveness_verified_only',
  'is_stealth_mode',
  'show_on_leaderboard',
] as const satisfies (keyof Settings)[]
type Preferences = Pick<Settings, (typeof names)[number]>
type Typed = 'min_age' | 'max_age' | 'max_distance'

/** Numbers are as typed; no gender is the empty text. */
export type DiscoveryForm = Omit<Preferences, Typed | 'preferred_gender'> &
  Record<Typed | 'preferred_gender', string>

/** The form of a record, wrapped or bare; what it lacks has its default. */
export function formIn(reply: unknown): DiscoveryForm {
  const all = { ...defaultSettings, ...settingsIn(reply) }
  return {
    ...(Object.fromEntries(names.map(name => [name, all[name]])) as Preferences),
    preferred_gender: all.preferred_gender ?? '',
    min_age: String(all.min_age),
    max_age: String(all.max_age),
    max_distance: String(all.max_distance),
  }
}

/** Whether it is a record of the person's own. Number 0 marks defaults that stand in for one. */
export function isOwnRecord(reply: unknown): boolean {
  const { id, ...told } = settingsIn(reply)
  return id !== 0 && Object.keys(told).length > 0
}

/** "25.9" is 25. */
const whole = (typed: string) => Number.parseInt(typed, 10)
const isWithin = (typed: string, lowest: number, highest: number) =>
  whole(typed) >= lowest && whole(typed) <= highest

export function faultOf({ min_age, max_age, max_distance }: Record<Typed, string>): string | undefined {
  if (!isWithin(min_age, 18, 99)) return 'Minimum age must be between 18 and 99'
  if (!isWithin(max_age, 18, 120)) return 'Maximum age must be between 18 and 120'
  if (whole(min_age) >= whole(max_age)) return 'Minimum age must be less than maximum age'
  if (!isWithin(max_distance, 1, 500)) return 'Maximum distance must be between 1 and 500 miles'
}

/** A form without faults, as the service takes it. */
export const preferencesOf = (form: DiscoveryForm): Preferences => ({
  ...form,
  max_distance: whole(form.max_distance),
  min_age: whole(form.min_age),
  max_age: whole(form.max_age),
  preferred_gender: form.preferred_gender || null,
})
