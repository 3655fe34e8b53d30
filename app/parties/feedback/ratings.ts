import { personal } from '../../session/personal.ts'

/** A rating as somebody fills it in. */
export interface Rating {
  /** 1 to 5, or 0 as long as there is none. */
  stars: number
  real: boolean | null
  friendly: boolean | null
  description: boolean | null
  again: boolean | null
  comment: string
}

/** Those that were begun, by party: a sheet that slips away by accident comes back as it was. */
const begun = personal<Record<string, Rating>>(() => ({}))

export function ratingOf(party: unknown): Rating {
  const key = String(party)
  begun.value[key] ??= { stars: 0, real: null, friendly: null, description: null, again: null, comment: '' }
  return begun.value[key]
}
export function forgetRating(party: unknown) {
  delete begun.value[String(party)]
}
