import type { DivIconOptions, LeafletKeyboardEvent, Map as LeafletMap, Marker, PopupOptions } from 'leaflet'
import type { MapPin } from '#core/globals/map.ts'
import { iconOf } from './icon.ts'
import { L } from './leaflet.ts'

/** Pixels. */
const POPUP_WIDTH = 280
/** What lies on a map's upper edge: a popup keeps below it. */
const ABOVE: [number, number] = [5, 56]

interface Look {
  zIndexOffset?: number
  icon?: DivIconOptions
  popup?: PopupOptions
}

export function markerOf(map: LeafletMap, pin: MapPin, look: Look = {}): Marker {
  const made = L.marker(pin.at, { icon: iconOf(pin, look.icon), zIndexOffset: look.zIndexOffset ?? 0 })
  function openPopup(focused: boolean) {
    if (!pin.popup) return
    const content = pin.popup()
    // Beside its pin, not through it: the library would open it on every press.
    const options = {
      maxWidth: POPUP_WIDTH,
      closeButton: true,
      autoPanPaddingTopLeft: ABOVE,
      ...(pin.above && { offset: [0, -pin.above] as [number, number] }),
      ...look.popup,
    }
    const opened = L.popup(options, made).setLatLng(pin.at).setContent(content)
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
    if (pin.popup) openPopup(true)
    else pin.onPress?.()
  })
  return made
}
