import type { LatLngBounds, LatLngTuple, Map as LeafletMap } from 'leaflet'
import { L } from '#ui/map/leaflet.ts'
import type { Centre } from '../filter/filters.ts'
import { nearestTo } from './view.ts'

/** Pixels between the outermost pins and the edge, and those at the map's foot that lie under the list. */
const MARGIN = 40
export const FOOT = 32
/** Zoom levels: the closest for all parties, for one, for several, and for the nearest of those around the world. */
const ALL = 11
const ONE = 13
const SEVERAL = 14
const NEAREST = 12
/** From farther away, nobody would tell one country from the next. */
const LEAST = 3

/**
 * Moves a map whose upper part lies under the screen's bars: `covered` pixels of it. What it is to show comes into the
 * middle of the rest.
 */
export function framing(map: LeafletMap, covered: () => number) {
  function moveTo({ lat, lng }: Centre, zoom: number, animate: boolean) {
    const middle = map.project([lat, lng], zoom).subtract([0, (covered() - FOOT) / 2])
    map.setView(map.unproject(middle, zoom), zoom, { animate })
  }
  /** A phone held sideways leaves little of the map. */
  function margin() {
    const { x, y } = map.getSize()
    return Math.max(0, Math.min(MARGIN, x / 4, (y - covered() - FOOT) / 4))
  }
  function fitInto(places: LatLngTuple[], maxZoom: number) {
    const around = margin()
    map.fitBounds(places, {
      paddingTopLeft: [around, around + covered()],
      paddingBottomRight: [around, around + FOOT],
      maxZoom,
    })
  }

  const zoomFor = (bounds: LatLngBounds) =>
    map.getBoundsZoom(bounds, false, L.point(2 * margin(), 2 * margin() + covered() + FOOT))

  return {
    moveTo,
    /** Comes closer to what lies there. */
    zoomInto(bounds: LatLngBounds) {
      const zoom = Math.max(map.getZoom() + 1, zoomFor(bounds))
      moveTo(bounds.getCenter(), Math.min(map.getMaxZoom(), zoom), true)
    },
    /** What lies in the middle of the part that can be seen. */
    centre(): Centre {
      const { x, y } = map.getSize()
      const { lat, lng } = map.containerPointToLatLng([x / 2, (y + covered() - FOOT) / 2])
      return { lat, lng }
    },
    showAll(places: LatLngTuple[]) {
      if (places.length) fitInto(places, ALL)
    },
    /** Shows somebody's own parties, wherever they are. */
    showOwn(places: LatLngTuple[], here: Centre | null) {
      const centres = places.map(([lat, lng]) => ({ lat, lng }))
      if (centres.length < 2) return centres[0] && moveTo(centres[0], ONE, true)
      const isFar = zoomFor(L.latLngBounds(places)) < LEAST
      if (isFar) moveTo(nearestTo(here, centres), NEAREST, true)
      else fitInto(places, SEVERAL)
    },
  }
}
