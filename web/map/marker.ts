import {
  DivIcon,
  type LeafletKeyboardEvent,
  type Map as LeafletMap,
  type Marker,
  marker,
  popup,
} from 'leaflet'
import type { MapPin } from '#core/globals/map.ts'

/** Pixels. */
const POPUP_WIDTH = 280
/** What lies on a map's upper edge: a popup keeps below it. */
const ABOVE: [number, number] = [5, 56]

/** An icon that is drawn when its pin comes into sight: a thousand people don't load a thousand photos. */
export function iconOf({ size, name, face }: Pick<MapPin, 'size' | 'name' | 'face'>): DivIcon {
  const icon = new DivIcon({ iconSize: [size, size], iconAnchor: [size / 2, size / 2], className: '' })
  icon.createIcon = () => {
    const place = DivIcon.prototype.createIcon.call(icon)
    place.ariaLabel = name
    place.append(face())
    return place
  }
  return icon
}

export function markerOf(map: LeafletMap, pin: MapPin, zIndexOffset = 0): Marker {
  const made = marker(pin.at, { icon: iconOf(pin), zIndexOffset })
  function openPopup(focused: boolean) {
    if (!pin.popup) return
    const content = pin.popup()
    // Beside its pin, not through it: the library would open it on every press.
    const opened = popup({ maxWidth: POPUP_WIDTH, closeButton: true, autoPanPaddingTopLeft: ABOVE }, made)
      .setLatLng(pin.at)
      .setContent(content)
    opened.openOn(map)
    if (!focused) return
    const inside = opened.getElement()
    // The library closes it for whoever has the focus on the map itself.
    inside?.addEventListener('keydown', event => {
      if (event.key !== 'Escape') return
      event.stopPropagation()
      map.closePopup(opened)
    })
    inside?.querySelector<HTMLElement>('button, a')?.focus({ preventScroll: true })
    opened.once('remove', () => {
      if (inside?.contains(document.activeElement)) made.getElement()?.focus({ preventScroll: true })
    })
  }
  made.on('click', () => {
    map.closePopup()
    if (pin.onPress) pin.onPress()
    else openPopup(false)
  })
  made.on('keypress', ({ originalEvent: event }: LeafletKeyboardEvent) => {
    if (event.key !== 'Enter' && event.key !== ' ') return
    event.preventDefault()
    openPopup(true)
  })
  return made
}
