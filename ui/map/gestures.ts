import type { Map as LeafletMap } from 'leaflet'

/** Tells when somebody moves the map: the library's own events don't say who did. */
export function hearGestures(map: LeafletMap, tell: () => void) {
  const place = map.getContainer()
  const listening = new AbortController()
  const options = { signal: listening.signal, passive: true }
  map.on('dragstart', tell)
  for (const event of ['wheel', 'dblclick']) place.addEventListener(event, tell, options)
  place.addEventListener('touchstart', ({ touches }) => touches.length > 1 && tell(), options)
  place.addEventListener('keydown', ({ key }) => /^(Arrow|[+=-])/.test(key) && tell(), options)
  map.on('unload', () => listening.abort())
}
