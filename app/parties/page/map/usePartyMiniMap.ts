/*
 * Ties a mini map to an element and to reactive coordinates. The map's code is fetched when an
 * element first appears; from then on, changed inputs redraw the same map, and a new element gets
 * a new one.
 */
import { type MaybeRefOrGetter, onScopeDispose, ref, shallowRef, toValue, watch } from 'vue'
import { fetchPart } from '../../../boot/late-part.ts'
import { PARTY_BRAND_COLORS, type PartyVibeStyle } from '../../party-vibes.ts'
import type { drawMiniMap, Point } from './mini-map.ts'

type Degrees = MaybeRefOrGetter<number | null | undefined>

const noVibe = { from: PARTY_BRAND_COLORS.primary, to: '#d9116a', icon: 'celebration' }

function pointOf(latitude: Degrees, longitude: Degrees): Point | null {
  // Only null and undefined count as unknown, so 0 degrees is a valid place. One missing half
  // makes the whole point null.
  const [north, east] = [toValue(latitude), toValue(longitude)]
  return north != null && east != null ? [north, east] : null
}

/** A small map of a party and the way to it. It is drawn in `mapElement` as soon as that is there. */
export function usePartyMiniMap(
  partyLatitude: Degrees,
  partyLongitude: Degrees,
  userLatitude: Degrees,
  userLongitude: Degrees,
  vibe: MaybeRefOrGetter<PartyVibeStyle | null | undefined>,
) {
  const mapElement = shallowRef<HTMLElement | null>(null)
  const isReady = ref(false)
  let map: ReturnType<typeof drawMiniMap> | undefined

  const draw = () =>
    map?.show(
      pointOf(partyLatitude, partyLongitude),
      pointOf(userLatitude, userLongitude),
      toValue(vibe) ?? noVibe,
    )
  function remove() {
    map?.remove()
    map = undefined
    isReady.value = false
  }
  watch(
    mapElement,
    async place => {
      remove()
      if (!place) return
      const { drawMiniMap } = await fetchPart(() => import('./mini-map.ts'))
      // The element may have gone or changed while the code was loading; a map drawn in it now
      // would be left behind.
      if (place !== mapElement.value) return
      map = drawMiniMap(place, draw)
      isReady.value = true
      // Changes during loading found no map to redraw, so the present values are drawn now.
      draw()
    },
    { flush: 'post' },
  )
  const inputs = [partyLatitude, partyLongitude, userLatitude, userLongitude, vibe]
  watch(() => inputs.map(input => toValue(input)), draw)
  onScopeDispose(() => {
    // Comes first so that a load still under way fails its comparison above and draws no map after
    // the scope has ended.
    mapElement.value = null
    remove()
  })
  return { mapElement, isReady }
}
