import type { LeafletKeyboardEvent, Map as LeafletMap } from 'leaflet'

/** Lets somebody choose places on a map: by a press on the ground, or by Enter for the map's middle. */
export function letChoose(
  map: LeafletMap,
  place: HTMLElement,
  choose: (latitude: number, longitude: number) => void,
) {
  // Every press counts, also the second of two.
  map.doubleClickZoom.disable()
  // Whoever goes round the world finds the same places there.
  const tell = ({ lat, lng } = map.getCenter().wrap()) => choose(lat, lng)
  map.on('click', ({ latlng }) => tell(latlng.wrap()))
  map.on('keypress', ({ originalEvent: event }: LeafletKeyboardEvent) => {
    if (event.key === 'Enter' && event.target === place) tell()
  })
}
