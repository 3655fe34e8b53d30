/*
 * Builds the state of the live screen once and hands the same object to the components below it.
 * The room decides the mode, the mode decides whether previews may run, and watching and hosting
 * work on the shared room, list and preview.
 */
import { computed, type InjectionKey, inject, provide } from 'vue'
import { useRoute } from 'vue-router'
import { useScreenInFront } from '#ui/screen.ts'
import { useLiveList } from './browse/useLiveList.ts'
import { usePreview } from './browse/usePreview.ts'
import { useHosting } from './host/useHosting.ts'
import { useGuests } from './stage/useGuests.ts'
import { useLiveRooms } from './useLiveRooms.ts'
import { useViewers } from './watch/useViewers.ts'
import { useWatching } from './watch/useWatching.ts'

function createLiveScreen() {
  const route = useRoute()
  const inFront = useScreenInFront()
  const rooms = useLiveRooms()
  const { room, me, media } = rooms

  /** The four things that the screen can be. */
  const mode = computed(() => {
    // An open room outweighs the route: 'starting' ends as soon as there is one, even with
    // `hostSession` still in the query.
    if (room.value) return room.value.role
    // A session that was just created, and isn't taken over yet.
    return route.name === 'live' && route.query.hostSession ? 'starting' : 'browse'
  })

  const list = useLiveList()
  // These are functions so that the preview reads the person and the mode as they are when it
  // asks.
  const preview = usePreview({
    media,
    me: () => me.value,
    isBrowsing: () => inFront.value && mode.value === 'browse',
  })
  // Watching and hosting get the same list and preview, so these must exist first, as `watchers`
  // must before `guests`.
  const watching = useWatching(rooms, { list, preview })
  const hosting = useHosting(rooms, { list, preview, isInFront: () => inFront.value })
  const watchers = useViewers(rooms)
  const guests = useGuests(rooms, watchers)
  return { ...rooms, mode, list, preview, watching, hosting, watchers, guests }
}
export type LiveScreen = ReturnType<typeof createLiveScreen>

const key: InjectionKey<LiveScreen> = Symbol('live screen')

/** For the live screen itself. */
export function provideLiveScreen(): LiveScreen {
  // Each call makes another room and list. The component that calls this has to use the returned
  // object, as Vue's `inject` looks among its ancestors and not at what it provides itself.
  const screen = createLiveScreen()
  provide(key, screen)
  return screen
}
/** For its parts. */
export const useLiveScreen = (): LiveScreen => inject(key)!
