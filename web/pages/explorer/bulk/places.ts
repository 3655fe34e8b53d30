import { shallowReactive } from 'vue'
import type { GeocodeResult } from '#core/globals/modals.ts'
import type { DateLocation } from '#core/records/dates.ts'

/** Milliseconds for which the places stay after the focus has gone, so that a press on one of them still lands. */
const LINGER = 200
export const SHORTEST = 2

/** Where to meet: one of the places, as each of the invited people likes it. */
export const places = shallowReactive({
  scheduleLocations: [] as readonly DateLocation[],
  locationSearchQuery: '',
  locationSearchResults: [] as readonly GeocodeResult[],
  locationSearchLoading: false,
  locationSearchFocused: false,
})

/** Counts the texts: the answer to an older one is dropped. */
let searches = 0
export async function onLocationSearchInput() {
  const search = ++searches
  const query = places.locationSearchQuery.trim()
  if (query.length < SHORTEST) places.locationSearchResults = []
  places.locationSearchLoading = query.length >= SHORTEST && !!window.GeocodeUtils
  if (!places.locationSearchLoading) return
  const found = await window.GeocodeUtils!.searchAddressDebounced(query).catch(() => null)
  if (search !== searches) return
  places.locationSearchLoading = false
  if (found) places.locationSearchResults = found
}

let blurTimer: ReturnType<typeof setTimeout> | undefined
export function onLocationSearchFocus() {
  clearTimeout(blurTimer)
  places.locationSearchFocused = true
}
export function onLocationSearchBlur() {
  clearTimeout(blurTimer)
  blurTimer = setTimeout(() => {
    places.locationSearchFocused = false
  }, LINGER)
}

export function selectLocationResult({ name: given, address, lat, lng }: GeocodeResult) {
  clearTimeout(blurTimer)
  searches++
  const name = given?.trim() || 'Location'
  Object.assign(places, {
    scheduleLocations: [
      ...places.scheduleLocations,
      { name, address: address?.trim() || name, lat: lat ?? null, lng: lng ?? null },
    ],
    locationSearchQuery: '',
    locationSearchResults: [],
    locationSearchLoading: false,
    locationSearchFocused: false,
  })
}
export function removeScheduleLocation(index: number) {
  places.scheduleLocations = places.scheduleLocations.filter((_, n) => n !== index)
}

/** Looks for places of a kind. */
export function searchKind(kind: string) {
  places.locationSearchQuery = kind
  void onLocationSearchInput()
}
