// Every map of the site, and of whoever else loads this script. It runs once the map library is there.
import './night.css'
import type {} from '#core/globals/map.ts'
import { L } from '#ui/map/leaflet.ts'
import { createPeopleMap } from '#ui/map/people-map.ts'
import { apiBase } from '../http/api-base.ts'

/** A path is one of the backend's. */
const tiles = () => (__MAP_TILES__.startsWith('/') ? apiBase('keep') : '') + __MAP_TILES__

window.MapWidget = {
  create: (place, { credit, ...options }) =>
    createPeopleMap(place, options, map =>
      L.tileLayer(tiles(), { attribution: credit, maxZoom: options.maxZoom }).addTo(map),
    ),
}
