import { SEARCH_GENRES, SEARCH_VIBES } from '#core/parties/tags.ts'
import { beginsAt } from '#core/parties/timing.ts'
import { PARTY_TYPES } from '#core/parties/types.ts'
import type { NearbyRequest, Party } from '#core/records/parties.ts'

export const PARTY_TYPE_FILTER_OPTIONS: readonly { value: string; label: string }[] = [
  { value: '', label: 'All Types' },
  ...PARTY_TYPES,
]
export const PARTY_FILTER_VIBES = SEARCH_VIBES
export const PARTY_FILTER_GENRES = SEARCH_GENRES
export const PARTY_SORT_OPTIONS = [
  { value: 'recommended', label: 'Recommended' },
  { value: 'distance', label: 'Distance' },
  { value: 'date', label: 'Date' },
] as const

/** Miles. */
export const RADIUS = { least: 5, most: 250, step: 5 }
export const AGES = { least: 18, most: 100 }

export interface PartySearchFilters {
  /** Empty for every kind. */
  party_type: string
  /** Miles. */
  radius: number
  /** Whatever the radius says. */
  everywhere: boolean
  vibe_tags: string[]
  music_genres: string[]
  age_min: number
  age_max: number
  sort_by: (typeof PARTY_SORT_OPTIONS)[number]['value']
}

export const newPartyFilters = (): PartySearchFilters => ({
  party_type: '',
  radius: 50,
  everywhere: false,
  vibe_tags: [],
  music_genres: [],
  age_min: AGES.least,
  age_max: AGES.most,
  sort_by: 'recommended',
})

/** The end of the age range in earlier versions of the app. */
const OLD_MOST = 65

/** Filters from storage. What isn't there, or is of another kind, stays as usual. */
export function readPartyFilters(stored: unknown): PartySearchFilters {
  const filters = newPartyFilters()
  const given = Object(stored) as Record<string, unknown>
  for (const [key, usual] of Object.entries(filters)) {
    const value = given[key]
    const isSound = Array.isArray(usual)
      ? Array.isArray(value) && value.every(tag => typeof tag === 'string')
      : typeof value === typeof usual
    if (isSound) Object.assign(filters, { [key]: value })
  }
  if (filters.age_max === OLD_MOST) filters.age_max = AGES.most
  return filters
}

/** How many filters someone has set. */
export function countFilters(filters: PartySearchFilters): number {
  const usual = Object.entries(newPartyFilters()) as [keyof PartySearchFilters, unknown][]
  return usual.filter(([key, value]) => String(filters[key]) !== String(value)).length
}

export interface Centre {
  lat: number
  lng: number
}

/** What is asked of the backend. Nothing is left out but the place, where there is none. */
export function searchOf(filters: PartySearchFilters, centre: Centre | null): NearbyRequest {
  const { radius, party_type, vibe_tags, music_genres, age_min, age_max } = filters
  return {
    radius_miles: radius,
    party_type: party_type || null,
    vibe_tags: vibe_tags.length ? vibe_tags : null,
    music_genres: music_genres.length ? music_genres : null,
    age_requirement_min: age_min === AGES.least ? null : age_min,
    age_requirement_max: age_max === AGES.most ? null : age_max,
    ...(centre && { latitude: centre.lat, longitude: centre.lng }),
  }
}

const measures: Partial<Record<PartySearchFilters['sort_by'], (party: Party) => number | null | undefined>> =
  {
    distance: party => party.distance_miles ?? party.distance,
    date: beginsAt,
  }

/** The nearest or the earliest first; those without a distance or a date are last. */
export function sortParties(parties: readonly Party[], by: PartySearchFilters['sort_by']): readonly Party[] {
  const measure = measures[by]
  if (!measure) return parties
  const place = (party: Party) => measure(party) ?? Number.MAX_VALUE
  return [...parties].sort((one, other) => place(one) - place(other))
}
