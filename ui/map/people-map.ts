/*
 * Puts pins for people on a Leaflet map and hands back the operations that change it. The pins
 * from `showPeople` live in one group, clustered or plain, whose content is replaced as a whole;
 * the own pin lies directly on the map. An observer keeps the map's size in step with its element
 * until `remove` ends both.
 */
import type { Map as LeafletMap, Marker, MarkerCluster } from 'leaflet'
import type { MapOptions, MapPin, SiteMap } from '#core/globals/map.ts'
import { clusters } from './clusters.ts'
import { iconOf } from './icon.ts'
import { L } from './leaflet.ts'
import { letChoose } from './let-choose.ts'
import { markerOf } from './marker.ts'
import { isCalm, newMap } from './new-map.ts'

/** Pixels between the outermost pins and the edge. */
const MARGIN = 40
/** Above every other pin. */
const ON_TOP = 1000
/** Pixels. */
const CLUSTER = 44

function crowd(count: number): Pick<MapPin, 'size' | 'name' | 'face'> {
  const face = () =>
    Object.assign(document.createElement('span'), {
      className: 'fm-cluster-icon',
      textContent: String(count),
    })
  return { size: CLUSTER, name: `${count} people`, face }
}

/** A map of people. `addGround` lays the pictures of streets under them. */
export function createPeopleMap(
  place: HTMLElement,
  { centre, zoom, maxZoom, clustered, cluster: badge = crowd, name, onChoose }: Omit<MapOptions, 'credit'>,
  addGround: (map: LeafletMap) => void,
): SiteMap {
  // The clusters need to know the closest zoom before any pictures do.
  const map = newMap(place, { center: centre, zoom, maxZoom })
  addGround(map)
  if (onChoose) letChoose(map, place, (...at) => onChoose(at))
  place.role = 'region'
  place.ariaLabel = name

  // By default a cluster of 12 gets a badge of 44 pixels, anchored at 22, 22, that shows 12 and is
  // labelled "12 people".
  const clusterIcon = (cluster: MarkerCluster) => iconOf(badge(cluster.getChildCount()))
  const clustering = clustered ? clusters(clusterIcon) : undefined
  const people = (clustering ?? L.featureGroup()).addTo(map)
  let own: Marker | undefined
  // The library remembers the size of its container and has to be told when that changes.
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
    // Kept out of `people`, so `showPeople` doesn't clear it and no cluster swallows it. Null only
    // takes it away.
    showOwn(pin: MapPin | null) {
      own?.remove()
      own = pin ? markerOf(map, pin, { zIndexOffset: ON_TOP }).addTo(map) : undefined
    },
    // `closest` caps the zoom: a single place has no extent, and would otherwise be shown as near
    // as the map goes.
    fit: (places, closest, margin = MARGIN) =>
      void map.fitBounds(L.latLngBounds([...places]), { padding: [margin, margin], maxZoom: closest }),
    moveTo: (at, to, animate) => void map.setView(at, to, animate ? { animate: !isCalm() } : undefined),
    addButton(button, position = 'bottomright') {
      const control = new L.Control({ position })
      control.onAdd = () => {
        // Otherwise a press on the button would also reach the map, where `letChoose` takes it for
        // a chosen place.
        L.DomEvent.disableClickPropagation(button)
        return button
      }
      control.addTo(map)
    },
    measure,
    closePopup: () => void map.closePopup(),
    remove() {
      // Comes first, so that no late change of size calls `measure` on a map that is gone.
      resized.disconnect()
      map.remove()
    },
  }
}
