/*
 * Builds the Leaflet layer that gathers neighbouring pins and shows each group as one icon with
 * its count.
 */
import { type MarkerClusterGroup, markerClusterGroup } from 'leaflet'
import { element } from '../frame/dom.ts'
import { iconOf } from './marker.ts'

/** Pixels within which pins become one. */
const RADIUS = 50
const SIZE = 44

export const clusters = (animate: boolean): MarkerClusterGroup =>
  markerClusterGroup({
    maxClusterRadius: RADIUS,
    spiderfyOnMaxZoom: true,
    showCoverageOnHover: false,
    animate,
    iconCreateFunction(cluster) {
      const count = String(cluster.getChildCount())
      // The name becomes the icon's label: a group of 12 is announced as "12 people".
      return iconOf({
        size: SIZE,
        name: `${count} people`,
        face: () => element('span', 'fm-cluster-icon', count),
      })
    },
  })
