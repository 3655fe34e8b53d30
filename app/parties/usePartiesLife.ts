import { nextTick, type Ref, watch } from 'vue'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useReconnect } from '../realtime/on-reconnect.ts'
import { useSocketEvent } from '../realtime/useSocket.ts'
import { useProfile } from '../session/useProfile.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import type { PartiesTab } from './list/texts.ts'
import type { Nearby } from './list/useNearby.ts'
import type { PartyList } from './list/useOwnParties.ts'
import type { usePartiesLocation } from './location/usePartiesLocation.ts'
import type { usePartyMap } from './map/usePartyMap.ts'

/** Milliseconds for which a list counts as current. */
const PARTIES_STALE_AFTER_MS = 45_000

interface Parts {
  /** Another screen may lie in front, or another tab. */
  isShown: Readonly<Ref<boolean>>
  tab: Readonly<Ref<PartiesTab>>
  nearby: Nearby
  own: Record<Exclude<PartiesTab, 'nearby'>, Pick<PartyList, 'load' | 'age' | 'expire'>>
  map: ReturnType<typeof usePartyMap>
  location: ReturnType<typeof usePartiesLocation>
  /** Somebody comes back to the screen, or goes. */
  onReturn: () => void
  onLeave: () => void
}

/** What the parties screen does when it opens, and each time somebody comes back to it or leaves. */
export function usePartiesLife({ isShown, tab, nearby, own, map, location, onReturn, onLeave }: Parts) {
  const gates = useFeatureGates()
  const isLeft = useIsLeft()
  let hasBegun = false
  let isOpened = false

  async function open() {
    await useProfile().ensureAuth()
    if (isLeft()) return
    hasBegun = true
    void gates.refresh()
    location.takeRemembered()
    if (isShown.value) void location.startLocationWatch()
    await Promise.all([nearby.searchNearby(), own.favorites.load(), own.mine.load(), map.initMap()])
    isOpened = true
  }
  void open()

  async function catchUp() {
    if (nearby.age() > PARTIES_STALE_AFTER_MS) await nearby.searchNearby()
    const list = tab.value === 'nearby' ? undefined : own[tab.value]
    if (list && list.age() > PARTIES_STALE_AFTER_MS) await list.load()
  }
  watch(isShown, shown => {
    if (!shown) {
      onLeave()
      location.stopLocationWatch()
      return
    }
    if (!hasBegun) return
    void location.startLocationWatch()
    if (!isOpened) return
    void gates.refresh(true)
    void nextTick(map.revealMap)
    onReturn()
    void catchUp()
  })

  /** Hosts have answered, or nobody could tell. */
  function renew() {
    for (const list of [nearby, own.mine, own.favorites]) list.expire()
    if (isShown.value && isOpened) void catchUp()
  }
  useSocketEvent('party_join_request_approved', renew)
  useSocketEvent('party_join_request_declined', renew)
  useReconnect(renew)
}
