import { computed, onScopeDispose, type Ref, ref, shallowRef, watch } from 'vue'
import { useGeolocation } from '../../../native/geolocation.ts'
import { useHaptics } from '../../../native/haptics.ts'
import { type ConfirmedLocation, locationAt, type PartyForm } from '../form.ts'
import { findPlaces, namePlace } from './geocoder.ts'

/** Milliseconds without a key press, and those that the name of a point may take. */
const PAUSE = 400
const PATIENCE = 8000
const SHORTEST = 2

/** Where the party is: found by its address, or pointed at on a map. */
export function useAddress(form: Ref<PartyForm>) {
  const { impact, selection } = useHaptics()
  const { lastPosition, getLastKnownPosition } = useGeolocation()
  // Reads what the device has stored of it.
  getLastKnownPosition()

  const location = computed({
    get: () => form.value.location,
    set: place => {
      form.value.location = place
    },
  })
  /** Nothing before somebody has looked: none is that nobody knows such a place. */
  const suggestions = shallowRef<ConfirmedLocation[]>()
  const search = shallowRef<AbortController>()
  const naming = shallowRef<AbortController>()
  let timer: ReturnType<typeof setTimeout> | undefined

  function stopSearch() {
    clearTimeout(timer)
    search.value?.abort()
    search.value = undefined
  }
  /** The place is found. */
  function forgetSearch() {
    stopSearch()
    suggestions.value = undefined
    form.value.search = ''
  }
  async function find(text: string) {
    const mine = new AbortController()
    search.value = mine
    try {
      const found = await findPlaces(text, lastPosition.value, mine.signal)
      if (found && mine === search.value) suggestions.value = found
    } catch {
      if (mine === search.value) suggestions.value = undefined
    }
    if (mine === search.value) search.value = undefined
  }

  /** Asks what there is at a point. Until somebody knows, it is called by its coordinates. */
  async function nameIt(point: ConfirmedLocation) {
    naming.value?.abort()
    const mine = new AbortController()
    naming.value = mine
    const limit = setTimeout(() => mine.abort(), PATIENCE)
    const name = await namePlace(point, mine.signal).catch(() => undefined)
    clearTimeout(limit)
    if (mine !== naming.value) return
    naming.value = undefined
    const { lat, lng } = location.value ?? {}
    if (name && lat === point.lat && lng === point.lng) location.value = { ...point, display_name: name }
  }

  const isPicking = ref(false)
  /** What it was when the map was opened; undefined once that is decided. */
  let before: ConfirmedLocation | null | undefined
  watch(isPicking, isOpen => {
    if (isOpen || before === undefined) return
    location.value = before
    before = undefined
  })

  onScopeDispose(() => {
    stopSearch()
    naming.value?.abort()
  })
  return {
    location,
    suggestions,
    isBusy: computed(() => !!search.value || !!naming.value),
    lastPosition,
    /** Somebody types. */
    look() {
      stopSearch()
      const text = form.value.search.trim()
      if (text.length < SHORTEST) suggestions.value = undefined
      else timer = setTimeout(() => void find(text), PAUSE)
    },
    choose(place: ConfirmedLocation) {
      void selection()
      forgetSearch()
      location.value = place
    },

    /** The map is open. Closing it in any way but by `confirm` takes back what was chosen there. */
    isPicking,
    openMap() {
      void impact('light')
      before = location.value
      isPicking.value = true
    },
    point(lat: number, lng: number) {
      void impact('light')
      location.value = locationAt(lat, lng)
      void nameIt(location.value)
    },
    confirm() {
      void impact('medium')
      before = undefined
      isPicking.value = false
      forgetSearch()
    },
  }
}
export type PartyAddress = ReturnType<typeof useAddress>
