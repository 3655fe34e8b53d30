import { onScopeDispose } from 'vue'
import { followPosition } from './follow-position.ts'
import type { GeoPosition } from './position.ts'

/**
 * Follows the person for the calling component, but never behind another app, where nobody looks at the map. Its host
 * says when they turn there and when they are back.
 */
export function usePositionWatch(tell: (position: GeoPosition) => unknown) {
  let watching: AbortController | undefined
  /** It has got beyond the phone's question whether it may. */
  let isFollowing = false
  let isAway = false
  let isPaused = false

  function stop() {
    watching?.abort()
    watching = undefined
    isFollowing = false
  }
  onScopeDispose(stop)

  return {
    stop,
    /** Gives a signal of the watch's end, `false` where nobody can be followed, and nothing where it changes nothing. */
    async start(): Promise<AbortSignal | false | undefined> {
      if (watching) return
      if (isAway) {
        isPaused = true
        return
      }
      const mine = new AbortController()
      watching = mine
      const follows = await followPosition(tell, mine.signal)
      if (mine.signal.aborted) return
      isFollowing = follows
      if (!follows) {
        // The next start tries again.
        stop()
        return false
      }
      // They turned to another app while the watch began.
      if (!isAway) return mine.signal
      isPaused = true
      stop()
    },
    pause() {
      isAway = true
      if (!isFollowing) return
      isPaused = true
      stop()
    },
    /** Returns whether there is a watch to go on with. */
    comeBack(): boolean {
      const wasPaused = isPaused
      isAway = isPaused = false
      return wasPaused
    },
  }
}
