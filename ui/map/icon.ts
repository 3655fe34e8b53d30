import type { DivIcon, DivIconOptions } from 'leaflet'
import type { MapPin } from '#core/globals/map.ts'
import { L } from './leaflet.ts'

/**
 * An icon that is drawn when its pin comes into sight: a thousand people don't load a thousand photos. Its middle lies
 * on the place, unless the options give another anchor.
 */
export function iconOf(
  { size, name, face }: Pick<MapPin, 'size' | 'name' | 'face'>,
  options?: DivIconOptions,
): DivIcon {
  const icon = new L.DivIcon({
    iconSize: [size, size],
    iconAnchor: [size / 2, size / 2],
    className: '',
    ...options,
  })
  icon.createIcon = () => {
    const place = L.DivIcon.prototype.createIcon.call(icon)
    place.ariaLabel = name
    place.append(face())
    return place
  }
  return icon
}
