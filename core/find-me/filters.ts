/*
 * Holds the choices, bounds and starting values of a find-me search and turns the chosen filters
 * into the query for the service. The bounds in `ranges` have two uses: new filters start at them,
 * and a height or weight that still equals its bound counts as hiding nobody. Both `findMeQuery`
 * and `advancedCount` rely on this, so moving a bound changes what is sent and what is counted.
 */
import type { Coordinates } from '../discovery/filters.ts'

export const choices = {
  gender: ['Male', 'Female', 'Other'],
  sort: ['distance', 'age'],
  skinTones: ['Fair', 'Light', 'Medium', 'Olive', 'Tan', 'Dark'],
  languages: [
    'English',
    'Spanish',
    'French',
    'Vietnamese',
    'Chinese',
    'Korean',
    'Japanese',
    'Hindi',
    'Arabic',
    'Portuguese',
    'German',
    'Italian',
  ],
} as const

/** Miles, years, inches, and whatever weight the service counts in. */
export const ranges = {
  distance: { lowest: 1, highest: 500 },
  age: { lowest: 18, highest: 99 },
  height: { lowest: 58, highest: 80 },
  weight: { lowest: 100, highest: 300 },
} as const
export type Range = keyof typeof ranges

/**
 * Gives each range two number fields, such as `heightMin` and `heightMax`, so that keys built from
 * a range's name are checked by the compiler.
 */
type Ends = { [R in Range as `${R}Min` | `${R}Max`]: number }
export interface FindMeFilters extends Ends {
  /** Empty for everyone. */
  gender: '' | (typeof choices.gender)[number]
  sort: (typeof choices.sort)[number]
  skinTones: string[]
  languages: string[]
}

/**
 * Makes new lists on each call, so that adding to those of one set of filters can't reach another.
 */
export const newFindMeFilters = (): FindMeFilters => ({
  gender: '',
  sort: 'distance',
  distanceMin: ranges.distance.lowest,
  distanceMax: ranges.distance.highest,
  ageMin: ranges.age.lowest,
  ageMax: ranges.age.highest,
  heightMin: ranges.height.lowest,
  heightMax: ranges.height.highest,
  weightMin: ranges.weight.lowest,
  weightMax: ranges.weight.highest,
  skinTones: [],
  languages: [],
})

interface Asked {
  filters: FindMeFilters
  /** The person's own: whoever shares one is found. */
  statuses: readonly string[]
  /**
   * Without one, neither coordinate is sent.
   */
  position?: Coordinates | null
  /** Tells the least distance also where it hides nobody. */
  tellDistance?: boolean
}

/** What a search sends. A filter that hides nobody is left out. */
export function findMeQuery({ filters, statuses, position, tellDistance }: Asked): URLSearchParams {
  const query = new URLSearchParams()
  // `isSent` also takes the length of a list, where 0 leaves the parameter out. `String` joins a
  // list with commas into a single value.
  const put = (name: string, value: unknown, isSent: boolean | number = true) => {
    if (isSent) query.set(name, String(value))
  }
  put('statuses', statuses, statuses.length)
  put('distance_min', filters.distanceMin, tellDistance || filters.distanceMin > ranges.distance.lowest)
  // The greatest distance and both ages go out even at their bounds.
  put('distance_max', filters.distanceMax)
  put('age_min', filters.ageMin)
  put('age_max', filters.ageMax)
  for (const range of ['height', 'weight'] as const) {
    const [from, to] = [filters[`${range}Min`], filters[`${range}Max`]]
    // Each end is judged alone: for heights from 60 to 80, `height_min=60` is sent and
    // `height_max` isn't, as 80 is the bound.
    put(`${range}_min`, from, from > ranges[range].lowest)
    put(`${range}_max`, to, to < ranges[range].highest)
  }
  put('skin_tones', filters.skinTones, filters.skinTones.length)
  put('languages', filters.languages, filters.languages.length)
  put('gender', filters.gender, filters.gender !== '')
  put('sort', filters.sort)
  // The test is for the position, not for the number, because a latitude of 0 is a real one and
  // has to be sent.
  put('lat', position?.latitude, !!position)
  put('lng', position?.longitude, !!position)
  return query
}

/** Whether one of its ends hides somebody. */
export const isNarrowed = (filters: Ends, range: Range): boolean =>
  filters[`${range}Min`] > ranges[range].lowest || filters[`${range}Max`] < ranges[range].highest

/** How many of the further filters hide somebody: 0 to 4. */
export const advancedCount = (filters: FindMeFilters): number =>
  [
    isNarrowed(filters, 'height'),
    isNarrowed(filters, 'weight'),
    filters.skinTones.length,
    filters.languages.length,
  ].filter(Boolean).length

/** 70 inches are 5'10". */
export const formatHeight = (inches?: number | null): string =>
  inches ? `${Math.floor(inches / 12)}'${inches % 12}"` : ''

/** Nobody carries more. */
export const MAX_STATUSES = 10
