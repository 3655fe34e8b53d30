import type { Map as LeafletMap, MapOptions } from 'leaflet'
import { L } from './leaflet.ts'

/** Where people want less motion, pins and streets take their new places at once. */
export const isCalm = (): boolean => matchMedia('(prefers-reduced-motion: reduce)').matches

export function newMap(place: HTMLElement, options: MapOptions): LeafletMap {
  const moves = !isCalm()
  const map = L.map(place, {
    fadeAnimation: moves,
    zoomAnimation: moves,
    markerZoomAnimation: moves,
    inertia: moves,
    ...options,
  })
  map.attributionControl?.setPrefix(false)
  // Whoever leaves in the middle of a zoom: the library would still finish it, on a map that is gone.
  map.on('unload', () => Object.assign(map, { _animatingZoom: false }))
  return map
}
