import type { Circle, Map as LeafletMap, Marker } from 'leaflet'
import { L } from '#ui/map/leaflet.ts'

/** Where the person is, as well as anybody knows. */
export interface OwnPlace {
  lat: number
  lng: number
  /** Known for positions that the device has found. */
  accuracyMeters?: number
  accuracy?: 'gps' | 'cached' | 'ip' | 'city'
  /** Remembered, not just found. */
  stale?: boolean
  /** Chosen by hand. */
  picked?: boolean
}

const BLUE = '#4285F4'
/** Pixels. */
const SIZE = 96
/** Above every pin. */
const ON_TOP = 1000

/** The source of a position, and the metres around it within which the person is. */
export function precisionOf({ accuracy, accuracyMeters, stale, picked }: OwnPlace) {
  if (accuracy === 'ip') return { source: 'ip', radius: 15_000, isApproximate: true }
  if (accuracy === 'city' || picked) return { source: 'city', radius: 20_000, isApproximate: true }
  if (accuracy === 'cached' || stale) return { source: 'cached', radius: 3000, isApproximate: false }
  return { source: 'gps', radius: accuracyMeters ? Math.max(30, accuracyMeters) : 80, isApproximate: false }
}

const circleStyle = (isApproximate: boolean) => ({
  color: BLUE,
  fillColor: BLUE,
  interactive: false,
  ...(isApproximate
    ? { fillOpacity: 0.06, opacity: 0.65, weight: 2, dashArray: '6 6' }
    : { fillOpacity: 0.08, opacity: 0.35, weight: 1, dashArray: '' }),
  className: `user-accuracy-circle${isApproximate ? ' user-accuracy-circle--approximate' : ''}`,
})

function iconFor(source: string, isApproximate: boolean) {
  const kinds = ['', `--${source}`, ...(isApproximate ? ['--approximate'] : [])]
  return new L.DivIcon({
    html: '<span class="user-dot"><span class="user-dot__pulse"></span><span class="user-dot__core"></span></span>',
    className: kinds.map(kind => `user-location-marker${kind}`).join(' '),
    iconSize: [SIZE, SIZE],
    iconAnchor: [SIZE / 2, SIZE / 2],
  })
}

/** Shows the person on the map. A stream of positions moves what is there. */
export function drawOwnPlace(map: LeafletMap) {
  let marker: Marker | undefined
  let circle: Circle | undefined
  let look = ''

  return (place: OwnPlace | null): Marker | null => {
    if (!place) {
      marker?.remove()
      circle?.remove()
      marker = circle = undefined
      return null
    }
    const at: [number, number] = [place.lat, place.lng]
    const { source, radius, isApproximate } = precisionOf(place)
    const isNew = look !== `${source}${isApproximate}`
    look = `${source}${isApproximate}`
    if (circle && isNew) {
      // Its class can't be changed later.
      circle.remove()
      circle = undefined
    }
    if (circle) circle.setLatLng(at).setRadius(radius)
    else circle = L.circle(at, { ...circleStyle(isApproximate), radius }).addTo(map)

    if (!marker)
      marker = L.marker(at, {
        icon: iconFor(source, isApproximate),
        interactive: false,
        keyboard: false,
        zIndexOffset: ON_TOP,
      }).addTo(map)
    else {
      marker.setLatLng(at)
      if (isNew) marker.setIcon(iconFor(source, isApproximate))
    }
    return marker
  }
}
