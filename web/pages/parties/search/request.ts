/*
 * Builds the body of a nearby search from the filters, the chosen labels and the viewer's place.
 * Unset filters are left out entirely instead of being sent empty.
 */
import { SEARCH_GENRES, SEARCH_VIBES } from '#core/parties/tags.ts'
import type { NearbyRequest } from '#core/records/parties.ts'
import type { SearchFilters, state } from '../state.ts'

/** Miles. */
export const RADIUS = { least: 5, most: 100, step: 5 }

/**
 * Chosen labels come as one mixed list; this picks those of one kind, in the order chosen. A label
 * in neither list isn't sent.
 */
const among = (labels: readonly string[], chosen: readonly string[]) =>
  chosen.filter(label => labels.includes(label))

/** What is asked of the backend: nothing of a filter that isn't set. Without a place, parties everywhere come by date. */
export function searchOf(
  filters: SearchFilters,
  chosen: readonly string[],
  { latitude, longitude }: (typeof state)['userLocation'],
): NearbyRequest {
  // `noLimit` still sends a radius, the greatest one of 100 miles. Days are widened to their full
  // length: 2025-03-15 as both dates runs from T00:00:00 to T23:59:59.
  const { keyword, radius, noLimit, partyType, dateFrom, dateTo } = filters
  const vibe_tags = among(SEARCH_VIBES, chosen)
  const music_genres = among(SEARCH_GENRES, chosen)
  return {
    radius_miles: noLimit ? RADIUS.most : radius,
    ...(latitude !== null && longitude !== null && { latitude, longitude }),
    ...(keyword && { keyword }),
    ...(partyType && { party_type: partyType }),
    ...(dateFrom && { date_from: `${dateFrom}T00:00:00` }),
    ...(dateTo && { date_to: `${dateTo}T23:59:59` }),
    ...(vibe_tags.length && { vibe_tags }),
    ...(music_genres.length && { music_genres }),
  }
}
