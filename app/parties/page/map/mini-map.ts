import 'leaflet/dist/leaflet.css'
import { DivIcon, type Map as LeafletMap, latLngBounds, marker, map as newMap, tileLayer } from 'leaflet'
import { photoAddress } from '../../../person/photo-address.ts'
import type { PartyVibeStyle } from '../../party-vibes.ts'

export type Point = [latitude: number, longitude: number]

/** All of the world, as long as nobody knows more. */
const WORLD = { at: [20, 0] as Point, zoom: 2 }
const CLOSE = 14
const CLOSEST = 15
const FINEST = 19
/** Pixels between the two pins and the edge. */
const MARGIN = 36
/** Milliseconds until everything around the map has found its place. */
const SETTLED = 350

const still = {
  dragging: false,
  touchZoom: false,
  scrollWheelZoom: false,
  doubleClickZoom: false,
  boxZoom: false,
  keyboard: false,
  zoomControl: false,
  attributionControl: false,
  zoomAnimation: false,
  fadeAnimation: false,
}

/** A path is one of the backend's. */
const tiles = (isDark: boolean) =>
  tileLayer(photoAddress(isDark ? __MAP_TILES_DARK__ : __MAP_TILES__)!, { maxZoom: FINEST })

function partyIcon({ from, to, icon }: Pick<PartyVibeStyle, 'from' | 'to' | 'icon'>) {
  const pin = document.createElement('div')
  pin.className = 'party-pin'
  pin.style.backgroundImage = `linear-gradient(135deg, ${from}, ${to})`
  const sign = Object.assign(document.createElement('span'), {
    className: 'material-symbols-outlined',
    textContent: icon,
  })
  pin.append(sign)
  return new DivIcon({ html: pin, className: '', iconSize: [40, 40], iconAnchor: [20, 40] })
}
const hereIcon = new DivIcon({ className: 'party-guest-dot', iconSize: [16, 16], iconAnchor: [8, 8] })

const pinAt = (map: LeafletMap, point: Point, icon: DivIcon) =>
  marker(point, { icon, interactive: false, keyboard: false }).addTo(map)

/** A map to look at, not to use: where a party is, and where its guest stands. */
export function drawMiniMap(place: HTMLElement, isDark: boolean, redraw: () => void) {
  const map = newMap(place, { ...still, center: WORLD.at, zoom: WORLD.zoom })
  let ground = tiles(isDark).addTo(map)
  let pins: ReturnType<typeof pinAt>[] = []

  const measure = () => map.invalidateSize({ debounceMoveend: true })
  measure()
  const frame = requestAnimationFrame(measure)
  const later = setTimeout(() => {
    measure()
    redraw()
  }, SETTLED)

  return {
    show(party: Point | null, guest: Point | null, style: Pick<PartyVibeStyle, 'from' | 'to' | 'icon'>) {
      for (const pin of pins) pin.remove()
      pins = []
      if (!party) return
      pins.push(pinAt(map, party, partyIcon(style)))
      if (!guest) return void map.setView(party, CLOSE)
      pins.push(pinAt(map, guest, hereIcon))
      map.fitBounds(latLngBounds([party, guest]), { padding: [MARGIN, MARGIN], maxZoom: CLOSEST })
    },
    setDark(dark: boolean) {
      ground.remove()
      ground = tiles(dark).addTo(map)
    },
    remove() {
      cancelAnimationFrame(frame)
      clearTimeout(later)
      map.remove()
    },
  }
}
