import type { Map as LeafletMap, Marker } from 'leaflet'
import { onScopeDispose, type Ref, ref, shallowRef, watch } from 'vue'
import type { Party } from '#core/records/parties.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useTheme } from '#ui/useTheme.ts'
import type { useHaptics } from '../../native/haptics.ts'
import { useNetwork } from '../../native/network.ts'
import type { Centre } from '../filter/filters.ts'
import type { VibeFilter } from '../party-vibes.ts'
import type { OwnPlace } from './own-place.ts'
import type { PartyMap } from './party-map.ts'
import { pinsOf } from './pins.ts'
import { useReveal } from './useReveal.ts'
import { firstView, getDistanceKm, NEAR, saveLastView } from './view.ts'

/** Pictures in a row that didn't come: then the map is none. */
const MANY = 6
/** Kilometres from the last search from which on another one is worth it. */
const FAR = 2
/** Pixels of the button that offers it, which lies below the bars. Opening a popup may move the map that far. */
const OFFER = 56
/** Milliseconds until the map's place is looked for again. */
const PATIENCE = 100

interface PartyMapOptions {
  parties: Readonly<Ref<readonly Party[]>>
  userLocation: Readonly<Ref<OwnPlace | null>>
  lastSearchCenter: Readonly<Ref<Centre | null>>
  /** Set as soon as another search is worth it. */
  showSearchAreaButton: Ref<boolean>
  activeVibeFilter: Readonly<Ref<VibeFilter>>
  haptics: Pick<ReturnType<typeof useHaptics>, 'selection'>
  /** Pixels of the map's upper part that lie under the screen's bars. */
  covered: () => number
}

/** The map of the parties screen. The screen has the lists and the searches; this draws them. */
export function usePartyMap(options: PartyMapOptions) {
  const {
    parties,
    userLocation,
    lastSearchCenter,
    showSearchAreaButton,
    activeVibeFilter,
    haptics,
    covered,
  } = options
  const mapContainer = shallowRef<HTMLElement | null>(null)
  const mapInstance = shallowRef<LeafletMap | null>(null)
  const userMarkerRef = shallowRef<Marker | null>(null)
  const mapLoaded = ref(false)
  const mapError = ref(false)
  const tileErrorReason = ref<'init_failed' | 'tiles_unavailable' | 'offline'>('init_failed')
  const retrying = ref(false)
  const mapInteracted = ref(false)
  const { online } = useNetwork()
  const { isDark } = useTheme()
  const isLeft = useIsLeft()

  let drawn: PartyMap | undefined
  let missingTiles = 0
  /** It has been centred on where the person really is. */
  let isCentred = false

  function fail(reason?: typeof tileErrorReason.value) {
    missingTiles = 0
    tileErrorReason.value = online.value ? (reason ?? tileErrorReason.value) : 'offline'
    mapError.value = true
  }
  function remove() {
    const map = mapInstance.value
    drawn = undefined
    mapInstance.value = userMarkerRef.value = null
    // It may end a movement: nobody listens any more, also not after a sign-out.
    map?.remove()
  }
  onScopeDispose(remove)

  // The pictures of the other theme begin anew.
  watch(isDark, () => {
    missingTiles = 0
  })

  const viewOf = (map: LeafletMap) => ({ ...map.getCenter(), zoom: map.getZoom() })

  async function initMap(): Promise<void> {
    try {
      const { createPartyMap } = await import('./party-map.ts')
      if (isLeft()) return
      if (!mapContainer.value) return fail()
      // Whoever had to try again finds the place that they were looking at.
      const view = drawn ? viewOf(drawn.map) : firstView(userLocation.value)
      isCentred ||= !!userLocation.value && !userLocation.value.stale
      remove()
      missingTiles = 0
      drawn = createPartyMap(mapContainer.value, view, covered, {
        popupsBelow: () => covered() + OFFER,
        gesture: () => {
          mapInteracted.value = true
        },
        moved,
        picked: () => void haptics.selection(),
        tileError: () => ++missingTiles >= MANY && fail('tiles_unavailable'),
        noTile: () => fail('tiles_unavailable'),
        tileLoad: () => {
          missingTiles = 0
        },
      })
      mapInstance.value = drawn.map
      if (!mapLoaded.value) centreOnUser(false)
      drawOwnPlace()
      mapLoaded.value = true
      syncMapMarkers()
      waiting?.(drawn)
      waiting = undefined
    } catch (error) {
      console.warn('[Parties] No map:', error)
      if (!isLeft()) fail()
    }
  }

  async function retryMap(): Promise<void> {
    if (retrying.value) return
    mapError.value = false
    // It goes on by itself once there is a network.
    if (!online.value) return fail()
    retrying.value = true
    if (!mapContainer.value?.isConnected) await new Promise(resolve => setTimeout(resolve, PATIENCE))
    await initMap()
    retrying.value = false
  }
  watch(online, isOnline => {
    if (!isOnline || !mapError.value || tileErrorReason.value !== 'offline') return
    tileErrorReason.value = 'init_failed'
    void retryMap()
  })

  function moved() {
    const map = mapInstance.value
    if (!map) return
    if (mapInteracted.value) checkSearchAreaVisibility()
    saveLastView(viewOf(map))
  }
  function checkSearchAreaVisibility() {
    const from = lastSearchCenter.value
    const at = drawn?.centre()
    if (at && from) showSearchAreaButton.value = getDistanceKm(from.lat, from.lng, at.lat, at.lng) > FAR
  }

  const syncMapMarkers = () => drawn?.showPins(pinsOf(parties.value, activeVibeFilter.value))
  watch([parties, activeVibeFilter], syncMapMarkers, { flush: 'post' })

  function drawOwnPlace() {
    userMarkerRef.value = drawn?.showOwnPlace(userLocation.value) ?? null
  }
  /** Returns whether it could: with a map, and when anybody knows where the person is. */
  function centreOnUser(animate: boolean, zoom = NEAR): boolean {
    const here = userLocation.value
    if (here) drawn?.moveTo(here, zoom, animate)
    return !!here && !!drawn
  }
  watch(userLocation, here => {
    drawOwnPlace()
    if (!mapInstance.value || isCentred || mapInteracted.value || !here || here.stale) return
    isCentred = true
    centreOnUser(true)
  })
  function onLocationAcquired(then?: () => unknown) {
    if (centreOnUser(true)) {
      isCentred = true
      drawOwnPlace()
    }
    then?.()
  }

  const places = () => pinsOf(parties.value, 'all').map(({ at }) => at)
  /** What is to be shown as soon as there is a map. */
  let waiting: ((map: PartyMap) => void) | undefined
  function frame(how: (map: PartyMap) => void) {
    if (drawn) how(drawn)
    else waiting = how
  }
  const fitBoundsToParties = () => frame(map => map.showAll(places()))
  const frameTabParties = () => frame(map => map.showOwn(places(), userLocation.value))

  const revealMap = useReveal(mapContainer, () => {
    const map = mapInstance.value
    if (!map) return
    map.invalidateSize()
    if (mapInteracted.value || isCentred) return
    if (!centreOnUser(false)) fitBoundsToParties()
  })

  return {
    mapContainer,
    mapLoaded,
    mapError,
    tileErrorReason,
    retrying,
    mapInteracted,
    mapInstance,
    userMarkerRef,
    isDark,
    initMap,
    retryMap,
    syncMapMarkers,
    fitBoundsToParties,
    frameTabParties,
    onLocationAcquired,
    centreOnUser,
    /** Returns what brings back the part that is seen now. */
    keepView() {
      const map = mapInstance.value
      const view = map && viewOf(map)
      return () => {
        if (view && map === mapInstance.value) map.setView(view, view.zoom, { animate: false })
      }
    },
    /** What lies in the middle of what can be seen; nothing without a map. */
    mapCentre: () => drawn?.centre(),
    revealMap,
    highlightPin: (id: unknown) => drawn?.highlight(id),
    checkSearchAreaVisibility,
    getDistanceKm,
  }
}
