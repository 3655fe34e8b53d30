import './pins.css'
import type { Map as LeafletMap, Marker, MarkerCluster } from 'leaflet'
import { h, render } from 'vue'
import { clusters } from '#ui/map/clusters.ts'
import { hearGestures } from '#ui/map/gestures.ts'
import { iconOf } from '#ui/map/icon.ts'
import { markerOf } from '#ui/map/marker.ts'
import { newMap } from '#ui/map/new-map.ts'
import { addGround, MAX_ZOOM } from '../../map/ground.ts'
import { FOOT, framing } from './framing.ts'
import { drawOwnPlace } from './own-place.ts'
import PartyPopup from './PartyPopup.vue'
import { badgeOf, type PartyPin } from './pins.ts'
import type { MapView } from './view.ts'

/** Pixels. */
const PIN = 32
const BADGE = 36
const POPUP_WIDTH = 260
const POPUP_ABOVE = 8
/** What a popup leaves free at the foot: its pin stands there, above the edge of the tray. */
const BELOW = FOOT + PIN + POPUP_ABOVE
/** Milliseconds in which the pictures of another zoom level come. */
const SETTLED = 350

interface MapEvents {
  /** Pixels above which nobody could read a popup. */
  popupsBelow: () => number
  /** The person moves the map by hand. */
  gesture: () => void
  moved: () => void
  /** A pin or a cluster was tapped. */
  picked: () => void
  tileError: () => void
  tileLoad: () => void
  noTile: () => void
}

const span = (className: string, text = '') =>
  Object.assign(document.createElement('span'), { className, textContent: text })

function pinFace({ vibe, isFaint }: PartyPin) {
  const pin = span('party-vibe-pin')
  const body = span('party-vibe-pin-body')
  body.style.background = `linear-gradient(135deg, ${vibe.from}, ${vibe.to})`
  const icon = span('material-symbols-outlined', vibe.icon)
  icon.ariaHidden = 'true'
  body.append(icon)
  pin.append(body)
  pin.classList.toggle('faint', isFaint)
  return pin
}

function popupOf(pin: PartyPin) {
  const box = document.createElement('div')
  render(h(PartyPopup, { pin }), box)
  return box
}

const pins = new WeakMap<Marker, PartyPin>()

function badgeIcon(markers: Marker[]) {
  const { count, vibe, isFaint } = badgeOf(markers.map(marker => pins.get(marker)!))
  const face = () => {
    const badge = span('party-vibe-cluster')
    badge.classList.toggle('faint', isFaint)
    badge.style.setProperty('--vibe', vibe.from)
    badge.append(span('party-vibe-cluster-body', String(count)))
    return badge
  }
  const name = `${count} ${count === 1 ? 'party' : 'parties'}`
  return iconOf({ size: BADGE, name, face }, { className: 'party-vibe-cluster-icon' })
}

function layGround(map: LeafletMap, events: MapEvents) {
  let timer: ReturnType<typeof setTimeout> | undefined
  addGround(map, {
    tileerror: events.tileError,
    tileload: events.tileLoad,
    // All that can be seen has come or failed. Pictures of another zoom level go a moment later.
    load() {
      clearTimeout(timer)
      timer = setTimeout(() => {
        if (!map.getContainer().querySelector('.leaflet-tile-loaded')) events.noTile()
      }, SETTLED)
    },
  })
  map.on('unload', () => clearTimeout(timer))
}

/** The list and whatever else lies around the map change its size. What it shows stays where it is. */
function followSize(map: LeafletMap) {
  const resized = new ResizeObserver(() => map.invalidateSize({ pan: false, debounceMoveend: true }))
  resized.observe(map.getContainer())
  map.on('unload', () => resized.disconnect())
}

/** `covered`: pixels of its upper part that lie under the screen's bars. */
export function createPartyMap(
  place: HTMLElement,
  { lat, lng, zoom }: MapView,
  covered: () => number,
  events: MapEvents,
) {
  const map = newMap(place, { center: [lat, lng], zoom, maxZoom: MAX_ZOOM, zoomControl: false })
  layGround(map, events)
  followSize(map)
  hearGestures(map, events.gesture)
  map.on('moveend', events.moved)

  const view = framing(map, covered)
  const layer = clusters(cluster => badgeIcon(cluster.getAllChildMarkers()))
  // Before the library's own listener, which would bring half of the pins under the bars.
  layer.on('clusterclick clusterkeypress', ({ layer: cluster }: { layer: MarkerCluster }) => {
    cluster.zoomToBounds = () => view.zoomInto(cluster.getBounds())
    events.picked()
    events.gesture()
  })
  layer.addTo(map)

  const popup = {
    maxWidth: POPUP_WIDTH,
    offset: [0, -PIN - POPUP_ABOVE] as [number, number],
    // Asked each time that one opens: the bars change their height.
    get autoPanPaddingTopLeft(): [number, number] {
      return [POPUP_ABOVE, events.popupsBelow() + POPUP_ABOVE]
    },
    autoPanPaddingBottomRight: [POPUP_ABOVE, BELOW] as [number, number],
  }
  /** The one whose popup was opened last. */
  let read: Marker | undefined
  function tell(marker: Marker) {
    read = marker
    return popupOf(pins.get(marker)!)
  }
  function draw(pin: PartyPin) {
    const { at, name } = pin
    const marker: Marker = markerOf(
      map,
      { at, name, size: PIN, face: () => pinFace(pin), popup: () => tell(marker) },
      { icon: { iconAnchor: [PIN / 2, PIN], className: 'party-vibe-marker' }, popup },
    )
    pins.set(marker, pin)
    return marker.on('click', events.picked)
  }

  /** By all that a pin looks like: what only its popup tells may change under it. */
  const drawn = new Map<string, Marker>()
  const lookOf = ({ facts: _, ...look }: PartyPin) => JSON.stringify(look)
  return {
    map,
    showOwnPlace: drawOwnPlace(map),
    ...view,
    /** Draws only what has changed: a popup that is being read would close. */
    showPins(shown: readonly PartyPin[]) {
      const wanted = new Map(shown.map(pin => [lookOf(pin), pin]))
      const gone = [...drawn].filter(([look]) => !wanted.has(look))
      if (gone.some(([, marker]) => marker === read)) map.closePopup()
      layer.removeLayers(gone.map(([, marker]) => marker))
      for (const [look] of gone) drawn.delete(look)
      const fresh: Marker[] = []
      for (const [look, pin] of wanted) {
        const marker = drawn.get(look)
        if (marker) pins.set(marker, pin)
        else drawn.set(look, fresh[fresh.push(draw(pin)) - 1]!)
      }
      layer.addLayers(fresh)
    },
    /** Brings a party's pin into view, out of whatever cluster it is in, and opens its popup. */
    highlight(id: unknown) {
      const marker = (layer.getLayers() as Marker[]).find(one => String(pins.get(one)?.id) === String(id))
      if (marker) layer.zoomToShowLayer(marker, () => marker.fire('click'))
    },
  }
}
export type PartyMap = ReturnType<typeof createPartyMap>
