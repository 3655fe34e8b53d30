/*
 * Creates the map once it is wanted, then keeps its own position, its people and its view up to
 * date. The watchers list the map itself as a source, so whatever arrived before it is drawn as
 * soon as it exists.
 */
import { onScopeDispose, type Ref, shallowRef, watch } from 'vue'
import type { Place } from '#core/globals/map.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { fetchPart } from '../boot/late-part.ts'
import type { GeoPosition } from '../location/position.ts'
import type { PeopleMap, Pin } from './people-map.ts'

interface OnMap {
  pins: Readonly<Ref<readonly Pin[]>>
  ownPosition: Readonly<Ref<GeoPosition | null>>
  /** There is something to show: before, nobody knows where. */
  isWanted: Readonly<Ref<boolean>>
}

/** The map of the screen. It is made once, and moves by itself until somebody takes it in hand. */
export function useFindMeMap({ pins, ownPosition, isWanted }: OnMap) {
  const place = shallowRef<HTMLElement | null>(null)
  const map = shallowRef<PeopleMap>()
  const isLeft = useIsLeft()
  const library = fetchPart(() => import('./people-map.ts'))
  // Once true, it stays so: new pins are still drawn, but fit() no longer changes the view.
  let userMovedMap = false
  onScopeDispose(() => map.value?.remove())

  const here = (): Place | null => {
    const own = ownPosition.value
    return own && [own.lat, own.lng]
  }
  async function create() {
    const { createPeopleMap } = await library
    // While the library loads, another call may have made the map, or the screen may be gone.
    if (map.value || !place.value || isLeft()) return
    map.value = createPeopleMap(place.value, here(), () => {
      userMovedMap = true
    })
  }
  // Waits for the DOM update, so that an element rendered by the same change is already in place.
  watch(isWanted, wanted => wanted && create(), { flush: 'post' })

  watch([map, ownPosition], () => map.value?.showOwn(here()))
  watch([map, pins], () => {
    map.value?.showPeople(pins.value)
    if (userMovedMap) return
    const people = pins.value.flatMap(({ person }) => (person.at ? [person.at] : []))
    const own = here()
    map.value?.fit(own ? [own, ...people] : people)
  })

  return {
    place,
    map,
    /** Returns whether it could. */
    centre(): boolean {
      const own = here()
      if (own) map.value?.moveTo(own)
      return !!own && !!map.value
    },
  }
}
