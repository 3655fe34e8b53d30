import './ground.css'
import type { LeafletEventHandlerFnMap, Map as LeafletMap, TileLayer } from 'leaflet'
import { watch } from 'vue'
import { L } from '#ui/map/leaflet.ts'
import { useTheme } from '#ui/useTheme.ts'

/** The closest that the pictures come. */
export const MAX_ZOOM = 19

const credit = (name: string, address: string) =>
  `© <a href="${address}" target="_blank" rel="noopener">${name}</a>`
const osm = `${credit('OpenStreetMap', __MAP_CREDITS__.osm)} contributors`

/** Where the pictures of streets lie, by theme, and who made them. */
export const MAP_TILES_LIGHT = { address: __MAP_TILES__, attribution: osm, className: 'ground-by-day' }
export const MAP_TILES_DARK = {
  address: __MAP_TILES_DARK__,
  attribution: `${credit('CARTO', __MAP_CREDITS__.carto)}, ${osm}`,
  className: 'ground-by-night',
}

/** A path is one of the backend's. */
const backend = (address: string) =>
  address.startsWith('/') ? (window.AppConfig?.API_BASE_URL?.replace(/\/$/, '') ?? '') : ''

/** Lays the streets under a map, by day or by night, for as long as the map is there. `hear`: what its pictures tell. */
export function addGround(map: LeafletMap, hear: LeafletEventHandlerFnMap = {}): void {
  let tiles: TileLayer | undefined
  const stop = watch(
    useTheme().isDark,
    isDark => {
      tiles?.off(hear).remove()
      const { address, ...options } = isDark ? MAP_TILES_DARK : MAP_TILES_LIGHT
      tiles = L.tileLayer(backend(address) + address, { ...options, maxZoom: MAX_ZOOM })
      tiles.on(hear).addTo(map)
    },
    { immediate: true },
  )
  map.on('unload', stop)
}
