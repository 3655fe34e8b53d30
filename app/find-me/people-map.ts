import './pins.css'
import type { MarkerCluster } from 'leaflet'
import type { MapPin, Place } from '#core/globals/map.ts'
import { clusters } from '#ui/map/clusters.ts'
import { hearGestures } from '#ui/map/gestures.ts'
import { iconOf } from '#ui/map/icon.ts'
import { L } from '#ui/map/leaflet.ts'
import { markerOf } from '#ui/map/marker.ts'
import { isCalm, newMap } from '#ui/map/new-map.ts'
import { addGround, MAX_ZOOM } from '../map/ground.ts'
import type { ShownPerson } from './shown-person.ts'

/** Where the map begins while nobody knows where the person is. */
const START: Place = [40.758, -73.9855]
const START_ZOOM = 12
/** The closest that it comes by itself, and for somebody who asks where they are. */
const CLOSEST = 13
const HERE = 15
/** Pixels. */
const PIN = 40
const OWN = 44
/** Pixels between two people who can both be seen and hit. */
const APART = 44
/** Pixels between the outermost people and the edge. */
const MARGIN = 60
/** Below everybody else. */
const UNDER = -100

/** Somebody on the map, and what a tap on them does. */
export interface Pin {
  person: ShownPerson
  emoji: string
  open: () => void
}

const span = (className: string, ...inside: (Node | string)[]) => {
  const made = document.createElement('span')
  made.className = className
  made.append(...inside)
  return made
}

function face({ photo, initial, isMale }: ShownPerson, badge: string, kind: string) {
  const inside = span('findme-face')
  inside.classList.toggle('male', isMale)
  if (photo) {
    const image = Object.assign(document.createElement('img'), { src: photo, alt: '', decoding: 'async' })
    image.addEventListener('error', () => image.replaceWith(initial))
    inside.append(image)
  } else inside.append(initial)
  return span('findme-pin', inside, ...(badge ? [span(`findme-badge ${kind}`, badge)] : []))
}

/** `onGesture`: the person moves the map by hand. */
export function createPeopleMap(place: HTMLElement, centre: Place | null, onGesture: () => void) {
  const map = newMap(place, {
    center: centre ?? START,
    zoom: START_ZOOM,
    maxZoom: MAX_ZOOM,
    zoomControl: false,
  })
  addGround(map)
  const zoom = L.control.zoom({ position: 'bottomright' }).addTo(map)
  zoom.getContainer()?.addEventListener('click', onGesture, { capture: true })
  hearGestures(map, onGesture)
  const resized = new ResizeObserver(() => void map.invalidateSize({ pan: false }))
  resized.observe(place)

  const pins = new WeakMap<object, Pin>()
  /** People who would hide each other: the face of one, and how many there are. */
  function crowd(cluster: MarkerCluster) {
    const markers = cluster.getAllChildMarkers()
    const first = pins.get(markers[0]!)!
    return iconOf({
      size: PIN,
      name: `${markers.length} people`,
      face: () => face(first.person, String(markers.length), 'count'),
    })
  }
  const people = clusters(crowd, APART).addTo(map)
  people.on('clusterclick clusterkeypress', onGesture)

  const ownIcon = new L.DivIcon({
    className: 'findme-own',
    html: '<i></i><b></b>',
    iconSize: [OWN, OWN],
    iconAnchor: [OWN / 2, OWN / 2],
  })
  const own = L.marker(START, { icon: ownIcon, interactive: false, keyboard: false, zIndexOffset: UNDER })

  return {
    showPeople(shown: readonly Pin[]) {
      people.clearLayers()
      const markers = shown.flatMap(pin => {
        const { person, emoji, open } = pin
        if (!person.at) return []
        const looks: MapPin = {
          at: person.at,
          size: PIN,
          name: person.name || 'Somebody',
          face: () => face(person, emoji, 'emoji'),
          onPress: open,
        }
        const marker = markerOf(map, looks)
        pins.set(marker, pin)
        return marker
      })
      people.addLayers(markers)
    },
    showOwn(at: Place | null) {
      if (at) own.setLatLng(at).addTo(map)
      else own.remove()
    },
    fit(places: Place[]) {
      const { x, y } = map.getSize()
      // A phone held sideways leaves little of the map.
      const margin = Math.min(MARGIN, x / 4, y / 4)
      if (places.length)
        map.fitBounds(L.latLngBounds(places), { padding: [margin, margin], maxZoom: CLOSEST })
    },
    moveTo: (at: Place) => void map.setView(at, HERE, { animate: !isCalm() }),
    remove() {
      resized.disconnect()
      // The screen is still sliding out: what it showed goes with it.
      place.replaceWith(place.cloneNode(true))
      map.remove()
    },
  }
}
export type PeopleMap = ReturnType<typeof createPeopleMap>
