import type { MarkerClusterGroup, MarkerClusterGroupOptions } from 'leaflet'
import { L } from './leaflet.ts'
import { isCalm } from './new-map.ts'

/** Pixels within which pins become one. */
const RADIUS = 50

/** Pins that would lie on each other come as one, which a press opens. */
export const clusters = (
  iconCreateFunction: MarkerClusterGroupOptions['iconCreateFunction'],
  maxClusterRadius = RADIUS,
): MarkerClusterGroup =>
  L.markerClusterGroup({
    maxClusterRadius,
    spiderfyOnMaxZoom: true,
    showCoverageOnHover: false,
    animate: !isCalm(),
    iconCreateFunction,
  })
