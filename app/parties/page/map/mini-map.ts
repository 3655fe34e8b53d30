import type { DivIcon, Map as LeafletMap } from 'leaflet'
import { L } from '#ui/map/leaflet.ts'
import { newMap } from '#ui/map/new-map.ts'
import { addGround } from '../../../map/ground.ts'
import type { PartyVibeStyle } from '../../party-vibes.ts'

export type Point = [latitude: number, longitude: number]

/** All of the world, as long as nobody knows more. */
const WORLD = { at: [20, 0] as Point, zoom: 2 }
const CLOSE = 14
const CLOSEST = 15
/** Pixels between the two pins and the edge, and those that the party's name covers at the foot. */
const MARGIN = 36
const COVERED = 60
/** Of the party's pin. */
const PIN = 40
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

function partyIcon({ from, to, icon }: Pick<PartyVibeStyle, 'from' | 'to' | 'icon'>) {
  const pin = document.createElement('div')
  pin.className = 'party-pin'
  pin.style.backgroundImage = `linear-gradient(135deg, ${from}, ${to})`
  const sign = Object.assign(document.createElement('span'), {
    className: 'material-symbols-outlined',
    textContent: icon,
  })
  pin.append(sign)
  return new L.DivIcon({ html: pin, className: '', iconSize: [PIN, PIN], iconAnchor: [PIN / 2, PIN] })
}
const hereIcon = new L.DivIcon({ className: 'party-guest-dot', iconSize: [16, 16], iconAnchor: [8, 8] })

const pinAt = (map: LeafletMap, point: Point, icon: DivIcon) =>
  L.marker(point, { icon, interactive: false, keyboard: false }).addTo(map)

/** A map to look at, not to use: where a party is, and where its guest stands. */
export function drawMiniMap(place: HTMLElement, redraw: () => void) {
  const map = newMap(place, { ...still, center: WORLD.at, zoom: WORLD.zoom })
  addGround(map)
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
      map.fitBounds(L.latLngBounds([party, guest]), {
        paddingTopLeft: [MARGIN, PIN],
        paddingBottomRight: [MARGIN, MARGIN + COVERED],
        maxZoom: CLOSEST,
      })
    },
    remove() {
      cancelAnimationFrame(frame)
      clearTimeout(later)
      map.remove()
    },
  }
}
