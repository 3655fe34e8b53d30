/*
 * Draws a map for choosing one point and returns the handles to steer it. Taps are passed to
 * onTap; the pin moves only when the caller answers with pinAt. The caller has to call remove when
 * done.
 */
import './pin-map.css'
import type { Marker } from 'leaflet'
import { L } from '#ui/map/leaflet.ts'
import { letChoose } from '#ui/map/let-choose.ts'
import { newMap } from '#ui/map/new-map.ts'
import { addGround } from '../../../map/ground.ts'

export type Point = [latitude: number, longitude: number]

/** Pixels, border included. */
const PIN = 22

/** A map with one pin, which stands where it was tapped last. */
export function drawPinMap(
  place: HTMLElement,
  center: Point,
  zoom: number,
  onTap: (latitude: number, longitude: number) => void,
) {
  const map = newMap(place, { center, zoom })
  addGround(map)
  // Measures the place again in the next frame, in case its size has changed by then.
  const frame = requestAnimationFrame(() => map.invalidateSize())
  letChoose(map, place, onTap)

  let pin: Marker | undefined
  return {
    pinAt(at: Point) {
      const icon = new L.DivIcon({ className: 'cpv-pin-marker', iconSize: [PIN, PIN] })
      // The marker is made on the first call; later calls move the same one.
      pin ??= L.marker(at, { icon, interactive: false, keyboard: false }).addTo(map)
      pin.setLatLng(at)
    },
    moveTo: (at: Point, closer: number) => void map.setView(at, closer),
    remove() {
      // Otherwise a frame still waiting would call invalidateSize on a removed map.
      cancelAnimationFrame(frame)
      map.remove()
    },
  }
}
