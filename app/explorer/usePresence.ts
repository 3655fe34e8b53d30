/*
 * Statuses come in by two routes, a socket event and a batch request for the people in view, and
 * both end in `apply`, which covers the queue and the two sheets. The batch repeats every 30
 * seconds and whenever the page's visibility changes; starting sends none at once.
 */
import { fetchPresences } from '#core/discovery/api.ts'
import { applyPresence, idsInView } from '#core/discovery/presence.ts'
import { listen } from '#core/realtime/listen.ts'
import type { PresenceStatus } from '#core/records/discovery.ts'
import { useSocket } from '../realtime/useSocket.ts'
import { useExplorerDeck } from './useExplorerDeck.ts'

const EVERY = 30_000

const { deck, profileSheetUser, dateSheetUser } = useExplorerDeck()

const apply = (news: PresenceStatus) =>
  applyPresence([...deck.queue, profileSheetUser.value, dateSheetUser.value], news)

/** Asks how things stand with the people in view. Not while nobody looks. */
async function refreshPresence() {
  const ids = document.hidden ? [] : idsInView(deck, profileSheetUser.value)
  if (!ids.length) return
  try {
    for (const entry of await fetchPresences(ids)) apply(entry)
  } catch (error) {
    console.debug('[Explorer] batch status refresh failed:', error)
  }
}

/**
 * Set only while presence runs, so it also guards the start: a second run would overwrite the
 * first one's cleanup and leave its timer and listeners going.
 */
let stop: (() => void) | undefined
function startPresence() {
  if (stop) return
  const onVisible = () => void refreshPresence()
  const endListening = listen(useSocket(), { user_status_changed: apply })
  document.addEventListener('visibilitychange', onVisible)
  const timer = setInterval(refreshPresence, EVERY)
  stop = () => {
    endListening()
    document.removeEventListener('visibilitychange', onVisible)
    clearInterval(timer)
    stop = undefined
  }
}

/** Keeps the presence on the cards current, between `startPresence` and `stopPresence`. */
export const usePresence = () => ({ refreshPresence, startPresence, stopPresence: () => stop?.() })
