/*
 * Looks up places while somebody types and keeps the one chosen. Each search raises a counter,
 * waits for a pause and shows its places only if the counter hasn't moved since. Choosing and
 * resetting raise it too, so a late answer can't reopen the list.
 */
import { ref, shallowRef } from 'vue'
import type { GeocodeResult } from '#core/globals/modals.ts'
import { useLater } from '#ui/useLater.ts'
import { loadScript } from '../boot/shared-scripts.ts'
import { useHaptics } from '../native/haptics.ts'
import { personal, shallowPersonal } from '../session/personal.ts'

/** Milliseconds without a key press. */
const PAUSE = 400
/**
 * Counted without outer spaces: " a " is too short and empties the list.
 */
const SHORTEST = 2
const MOST = 5

const text = personal(() => '')
const place = shallowPersonal<GeocodeResult | null>(() => null)

/** Finds the place of a date by its name or address. */
export function usePlaceSearch() {
  const found = shallowRef<GeocodeResult[]>([])
  const isSearching = ref(false)
  const later = useLater()
  const { impact, selection } = useHaptics()
  /** Counts the texts: only the last one's places are shown. */
  let asking = 0

  function search() {
    const mine = ++asking
    const query = text.value
    if (query.trim().length < SHORTEST) {
      found.value = []
      isSearching.value = false
      return
    }
    isSearching.value = true
    later(async () => {
      // Checked before the request to spare it, and again after it because the text may have
      // changed meanwhile.
      if (mine !== asking) return
      if (!window.GeocodeUtils) await loadScript('/js/shared/utils/geocode.js')
      // A failed search counts as one that found nothing.
      const places = await window.GeocodeUtils?.searchAddress(query).catch(() => [])
      if (mine !== asking) return
      found.value = Array.isArray(places) ? places.slice(0, MOST) : []
      isSearching.value = false
    }, PAUSE)
  }

  function choose({ name, address, lat, lng }: GeocodeResult) {
    void selection()
    asking++
    isSearching.value = false
    // Missing coordinates become null, while a 0 is kept as a real value.
    place.value = { name, address, lat: lat ?? null, lng: lng ?? null }
    text.value = name || address
    found.value = []
  }
  /** The text stays: a word more may find the right one. */
  function clearPlace() {
    void impact('light')
    place.value = null
  }
  function reset() {
    asking++
    isSearching.value = false
    place.value = null
    text.value = ''
    found.value = []
  }

  return { text, found, isSearching, place, search, choose, clearPlace, reset }
}
export type PlaceSearch = ReturnType<typeof usePlaceSearch>
