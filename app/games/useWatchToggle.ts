/*
 * Turns the shared wish to be told about other players on or off, and reports the outcome by
 * haptics and a toast. The busy flag belongs to one call of useWatchToggle and drops further taps
 * until the reply is there.
 */
import { ref } from 'vue'
import type { GameId } from '#core/records/games.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { useQuickMatch } from './useQuickMatch.ts'

/** The person's wish to be told when somebody looks for one of these games. */
export function useWatchToggle(games: () => GameId | GameId[]) {
  const toast = useToast()
  const { impact, notification } = useHaptics()
  const { isWatching, startWatch, stopWatch } = useQuickMatch()
  /** On its way. */
  const isAsking = ref(false)

  async function toggleWatch() {
    if (isAsking.value) return
    isAsking.value = true
    void impact('medium')
    // Read before the request, which changes isWatching. Any watched game counts, not just those
    // of games().
    const isWanted = !isWatching.value
    const outcome = isWanted ? await startWatch(games()) : await stopWatch()
    isAsking.value = false
    if (outcome === 'error') {
      void notification('error')
      toast.show('Could not save your request. Try again.', 'error')
    } else if (isWanted) {
      void notification('success')
      toast.show("We'll ping you when someone's looking", 'success')
    } else toast.show("Okay — we won't ping you", 'info')
  }
  return { isAsking, toggleWatch }
}
