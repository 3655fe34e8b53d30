import { computed, onActivated, onDeactivated, onScopeDispose, watch } from 'vue'
import { currentCard, needsFreshSearch } from '#core/discovery/deck.ts'
import { listen } from '#core/realtime/listen.ts'
import { discoveryKeys } from '#core/storage/discovery.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { useScreenInFront } from '#ui/screen.ts'
import { useCurrent } from '#ui/useCurrent.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useLater } from '#ui/useLater.ts'
import { useToast } from '#ui/useToast.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { useMatchCelebration } from '../matches/celebration/useMatchCelebration.ts'
import { likes } from '../matches/own-matches.ts'
import { blockedPeople } from '../person/blocks.ts'
import { useReconnect } from '../realtime/on-reconnect.ts'
import { useSocket } from '../realtime/useSocket.ts'
import { checkAuth } from '../session/check-auth.ts'
import { useProfile } from '../session/useProfile.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import { useExplorerDeck } from './useExplorerDeck.ts'
import { useExplorerFilters } from './useExplorerFilters.ts'
import { useExplorerLocation } from './useExplorerLocation.ts'
import { usePresence } from './usePresence.ts'
import { useReturn } from './useReturn.ts'

/** Milliseconds until a deck that found no answer tries again by itself. */
const AGAIN = 4000

/** Whether the stored filters were changed elsewhere since they were read; asking takes the mark away. */
function takeDirtyMark(): boolean {
  try {
    const isDirty = localStorage.getItem(discoveryKeys.filtersDirty) === '1'
    localStorage.removeItem(discoveryKeys.filtersDirty)
    return isDirty
  } catch {
    return false
  }
}

/** What the explorer does when it starts, and each time somebody comes back to it. */
export function useExplorerLife() {
  const { deck, started, fetchProfiles, leaveDecided } = useExplorerDeck()
  const { isSettled, restoreFilters } = useExplorerFilters()
  const { seedPosition, locateForDeck } = useExplorerLocation()
  const { refreshPresence, startPresence, stopPresence } = usePresence()
  const { refresh } = useFeatureGates()
  const { show } = useToast()
  const { ensureAuth } = useProfile()
  const resume = useReturn()
  useCurrent([likes, blockedPeople], started)
  const isLeft = useIsLeft()

  /** The person's own profile is being read, or was: without it, nothing below can begin. */
  let isKnown = false
  async function start() {
    isKnown = true
    if (!currentCard(deck)) Object.assign(deck, { loading: true, loadError: false })
    takeDirtyMark()
    const search = () => {
      restoreFilters()
      seedPosition()
      return fetchProfiles(true)
    }
    // On a slow network, one question after the other would cost half a second.
    const asked = ensureAuth()
    const early = window.ProfileCache && checkAuth() && isSettled() ? search() : undefined
    const me = await asked
    if (!me) await early
    if (isLeft()) return
    if (!me && !(early && currentCard(deck))) {
      isKnown = false
      // The session ended, or nobody answered: no reason to say that there is nobody to meet.
      if (!currentCard(deck)) Object.assign(deck, { loading: false, loadError: true })
      return
    }
    // Stored filters belong to somebody: where nobody knows yet to whom, they wait for the name.
    await Promise.all([locateForDeck(), early ?? search(), refresh()])
    if (isLeft()) return
    started.value = true
    resume()
  }

  /** Not over the celebration of a match, which says more. */
  const tell = (...toast: Parameters<typeof show>) => {
    if (!useMatchCelebration().visible.value) show(...toast)
  }
  let isOpen = false
  let endListening = () => {}
  let leftAt = Number.POSITIVE_INFINITY
  function activate() {
    leaveDecided(leftAt)
    if (!isOpen)
      endListening = listen(useSocket(), {
        user_liked_you: () => tell('💕 Someone liked your profile!', 'info'),
        mutual_match: () => tell("🎉 It's a match! Check your matches.", 'success'),
      })
    isOpen = true
    void refresh(true)
    if (inFront.value) {
      startPresence()
      void refreshPresence()
    }
    if (takeDirtyMark()) {
      restoreFilters()
      void fetchProfiles(true)
    } else if (needsFreshSearch(deck, Date.now())) void fetchProfiles(true)
    resume()
  }
  function deactivate() {
    if (!isOpen) return
    isOpen = false
    leftAt = Date.now()
    endListening()
    stopPresence()
  }

  onActivated(activate)
  onDeactivated(deactivate)
  // Screens that slide in over a tab leave it active: coming back from them counts, too.
  const inFront = useScreenInFront()
  watch(inFront, isInFront => {
    if (isInFront) {
      if (isOpen) activate()
      return
    }
    leftAt = Date.now()
    stopPresence()
  })
  // Back from a night or a journey: whoever was seen then, from where, no longer counts.
  let wasAway = false
  useWindowEvent('lu:app-state-change', ({ detail: { isActive } }) => {
    // A phone's own dialogs, such as one about the position, end with "active" alone.
    if (isActive && wasAway && isOpen && inFront.value && needsFreshSearch(deck, Date.now()))
      void Promise.all([locateForDeck(), fetchProfiles(true)])
    wasAway = !isActive
  })
  // Every page brings new people.
  watch(
    () => deck.offset,
    () => void refreshPresence(),
  )
  onScopeDispose(deactivate)
  // "Retry" and pulling search anew: what was left out at the start follows.
  watch(
    () => deck.generation,
    () => {
      if (!isKnown && localStorage.getItem(sessionKeys.accessToken)) void start()
    },
  )
  const tryAgain = () => deck.loadError && (isKnown ? fetchProfiles(true) : start())
  useReconnect(tryAgain)
  // A backend that has stumbled is up again in a moment. Once for each trouble, nobody has to ask for it.
  const later = useLater()
  let hasTried = false
  watch([() => deck.loadError, () => deck.lastFreshLoadAt], ([failed], [, answeredAt]) => {
    if (deck.lastFreshLoadAt !== answeredAt) hasTried = false
    if (!failed || hasTried) return
    hasTried = true
    later(tryAgain, AGAIN)
  })
  void start()

  /** People who like the signed-in person. */
  return { likesReceived: computed(() => likes.value.value?.length ?? 0) }
}
