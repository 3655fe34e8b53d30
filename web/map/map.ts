// Every map of the site, and of whoever else loads this script. It runs once the map library is there.
import 'leaflet/dist/leaflet.css'
import 'leaflet.markercluster'
import './map.css'
import { Control, DomEvent, featureGroup, latLngBounds, type Marker, map as newMap, tileLayer } from 'leaflet'
import type { MapOptions, MapPin, SiteMap } from '#core/globals/map.ts'
import { apiBase } from '../http/api-base.ts'
import { clusters } from './clusters.ts'
import { markerOf } from './marker.ts'

/** Pixels between the outermost pins and the edge. */
const MARGIN = 40
/** Above every other pin. */
const ON_TOP = 1000

/** A path is one of the backend's. */
const tiles = () => (__MAP_TILES__.startsWith('/') ? apiBase('keep') : '') + __MAP_TILES__

function create(place: HTMLElement, { centre, zoom, maxZoom, credit, clustered, name }: MapOptions): SiteMap {
  const calm = matchMedia('(prefers-reduced-motion: reduce)').matches
  const map = newMap(place, {
    center: centre,
    zoom,
    // The clusters need to know it before any tiles do.
    maxZoom,
    zoomControl: true,
    fadeAnimation: !calm,
    zoomAnimation: !calm,
    markerZoomAnimation: !calm,
    inertia: !calm,
  })
  map.attributionControl.setPrefix(false)
  tileLayer(tiles(), { attribution: credit, maxZoom }).addTo(map)
  place.role = 'region'
  place.ariaLabel = name

  const clustering = clustered ? clusters(!calm) : undefined
  const people = (clustering ?? featureGroup()).addTo(map)
  let own: Marker | undefined
  const measure = () => void map.invalidateSize({ pan: false })
  const resized = new ResizeObserver(measure)
  resized.observe(place)

  return {
    place,
    showPeople(pins) {
      // Its pin may not come back.
      map.closePopup()
      people.clearLayers()
      const markers = pins.map(pin => markerOf(map, pin))
      if (clustering) clustering.addLayers(markers)
      else for (const marker of markers) people.addLayer(marker)
    },
    showOwn(pin: MapPin | null) {
      own?.remove()
      own = pin ? markerOf(map, pin, ON_TOP).addTo(map) : undefined
    },
    fit: (places, closest) =>
      void map.fitBounds(latLngBounds([...places]), { padding: [MARGIN, MARGIN], maxZoom: closest }),
    moveTo: (at, to, animate) => void map.setView(at, to, animate ? { animate: !calm } : undefined),
    addButton(button) {
      const control = new Control({ position: 'bottomright' })
      control.onAdd = () => {
        DomEvent.disableClickPropagation(button)
        return button
      }
      control.addTo(map)
    },
    measure,
    closePopup: () => void map.closePopup(),
    remove() {
      resized.disconnect()
      map.remove()
    },
  }
}

window.MapWidget = { create }
