import { ref, watch } from 'vue'
import { sameSession } from '../session/same-session.ts'
import { useProfile } from '../session/useProfile.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import type { GateVisit } from './useGateVisit.ts'
import type { OwnPhotos } from './useOwnPhotos.ts'

/** Milliseconds after which whoever comes back to this screen gets it read anew. */
const FRESH = 60_000

/** What the screen reads when it starts, and each time somebody comes back to it. */
export function useProfileLife(
  { address }: GateVisit,
  { load: loadPhotos, isKnown }: OwnPhotos,
  /** Somebody has come, and all is there for them. */
  arrive: () => unknown,
) {
  const { profile, loading, ensureAuth, invalidateCache } = useProfile()
  // Has a `loading` of its own: the screen stays as it is meanwhile.
  const quietly = useProfile()
  const { refresh } = useFeatureGates()
  const isMine = sameSession()
  /** The last load is over, however it ended. */
  const hasStarted = ref(false)
  let loadedAt = 0

  async function load(readProfile = ensureAuth) {
    hasStarted.value = false
    const me = await readProfile()
    if (!isMine()) return
    if (me) {
      await Promise.all([loadPhotos(), refresh()])
      loadedAt = Date.now()
    }
    hasStarted.value = true
    if (address.value && profile.value) arrive()
  }

  function comeBack() {
    if (!profile.value) return load()
    arrive()
    return Date.now() - loadedAt > FRESH ? load(quietly.ensureAuth) : refresh()
  }
  // Screens that slide in over a tab leave it active: coming back from them counts, and so does a new address.
  watch(address, isHere => isHere && hasStarted.value && comeBack())
  // Without a network, the start has failed; the profile is read again for all screens.
  watch(profile, me => me && hasStarted.value && !isKnown.value && load(quietly.ensureAuth))

  /** A pull asks the service itself. */
  function reload() {
    invalidateCache()
    return load()
  }

  void load()
  return { profile, loading, hasStarted, load, reload }
}
