import { type ExplorerFilters, withStored } from '#core/discovery/filters.ts'
import { defaultSettings } from '#core/settings/defaults.ts'
import type { Settings } from '#core/settings/from-reply.ts'

const names = [
  'explorer_show_in_search',
  'explorer_paused',
  'is_stealth_mode',
  'show_on_leaderboard',
  'explorer_mode',
  'explorer_intent_match_only',
  'explorer_hide_low_trust',
  'liveness_verified_only',
  'preferred_gender',
  'min_age',
  'max_age',
  'max_distance',
  'explorer_first_message_policy',
  'explorer_call_policy',
  'call_gift_min_cents',
  'explorer_hide_sugar_dating',
  'explorer_show_risk_warnings',
] as const satisfies (keyof Settings)[]

/** How a person takes part in discovery, and whom they want to meet. */
export type DiscoveryPreferences = Pick<Settings, (typeof names)[number]>

const genders: Record<string, ExplorerFilters['genders']> = {
  Everyone: [],
  Female: ['Female'],
  Male: ['Male'],
  Both: ['Male', 'Female'],
}
/** Older records write them in small letters. */
const genderOf = (value: string | null) =>
  Object.keys(genders).find(gender => gender.toLowerCase() === value?.toLowerCase()) ?? null

/** The settings of this group; what is absent has its default. */
export function preferencesIn(settings: Partial<Settings>): DiscoveryPreferences {
  const all = { ...defaultSettings, ...settings }
  const own = Object.fromEntries(names.map(name => [name, all[name]])) as DiscoveryPreferences
  return { ...own, preferred_gender: genderOf(all.preferred_gender) }
}

export const limits = {
  min_age: { min: 18, max: 99 },
  max_age: { min: 18, max: 120 },
  /** Miles. */
  max_distance: { min: 1, max: 500 },
} as const
type Limited = keyof typeof limits

/** What was typed, as numbers that the backend takes. Nothing and 0 stand for the default. */
export function numbersOf(typed: Record<Limited, unknown>): Record<Limited, number> {
  const number = (name: Limited) => {
    const value = Number.parseInt(String(typed[name]), 10) || defaultSettings[name]
    return Math.min(limits[name].max, Math.max(limits[name].min, value))
  }
  return { min_age: number('min_age'), max_age: number('max_age'), max_distance: number('max_distance') }
}

/** The deck's filters, now for the people whom the preferences name. */
export function withPreferences(filters: ExplorerFilters, wanted: DiscoveryPreferences): ExplorerFilters {
  const { min_age: ageMin, max_age: ageMax, max_distance: maxDistance, preferred_gender } = wanted
  return withStored(filters, {
    genders: genders[preferred_gender ?? 'Everyone'],
    ageMin,
    ageMax,
    maxDistance,
    // Nobody lives farther away than the farthest and nearer than that.
    ...(filters.minDistance > maxDistance && { minDistance: 0 }),
  })
}
