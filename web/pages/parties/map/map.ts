import type { Place, SiteMap } from '#core/globals/map.ts'
import { element, icon } from '#web/frame/dom.ts'
import { loadMap } from '#web/map/load.ts'
import { searchResults } from '../search/search.ts'
import { state } from '../state.ts'
import { clusterOf, ownPin, pinsOf, placeOf } from './pins.ts'

/** Around a party, or around the person. */
const NEAR = 11
/** Where people find themselves again. Nothing comes closer by itself. */
const CLOSEST = 15
/** Pixels between the outermost pins and the edge. */
const MARGIN = 50
const WORLD: Place = [20, 0]

export const credit = `© <a href="${__MAP_CREDITS__.osm}" target="_blank" rel="noopener">OpenStreetMap</a> contributors`

export function ownPlace(): Place | undefined {
  const { latitude, longitude } = state.userLocation
  return latitude === null || longitude === null ? undefined : [latitude, longitude]
}

function locateButton(press: () => void) {
  const name = 'Center on my location'
  const button = Object.assign(element('button', 'locate-me-btn', icon('my_location')), {
    type: 'button',
    title: name,
    ariaLabel: name,
  })
  button.addEventListener('click', press)
  return button
}

function centerOnUserLocation(map: SiteMap) {
  const here = ownPlace()
  if (here) map.moveTo(here, CLOSEST, true)
  else window.ToastUtils?.show('Enable location to use this feature', 'info')
}

/** Puts the results on the map, and moves it so that all of them are seen, and the person. */
export function showResults(map: SiteMap) {
  const pins = pinsOf(searchResults.value)
  map.showPeople(pins)
  const here = ownPlace()
  map.showOwn(here ? ownPin(here) : null)
  const places = [...pins.map(({ at }) => at), ...(here ? [here] : [])]
  if (places.length) map.fit(places, CLOSEST, MARGIN)
}

/** `findPlace`: the element for it, once the widget is there; none if nobody waits any more. */
export async function openResultsMap(findPlace: () => HTMLElement | null): Promise<SiteMap | undefined> {
  const widget = await loadMap()
  const place = findPlace()
  if (!place) return
  const first = searchResults.value.map(placeOf).find(Boolean) ?? ownPlace()
  const map = widget.create(place, {
    centre: first ?? WORLD,
    zoom: first ? NEAR : 2,
    maxZoom: 19,
    credit,
    clustered: true,
    cluster: clusterOf,
    name: 'Map of parties',
  })
  map.addButton(
    locateButton(() => centerOnUserLocation(map)),
    'bottomleft',
  )
  showResults(map)
  return map
}
