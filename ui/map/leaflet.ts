import 'leaflet/dist/leaflet.css'
import 'leaflet'
import 'leaflet.markercluster'
import './map.css'
import type {} from '#core/globals/map.ts'

/** The map library with its clusters. Those come after it: an import of their names would find nothing. */
export const L = window.L
