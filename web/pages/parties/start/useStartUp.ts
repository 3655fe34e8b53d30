/*
 * Starts the parties page when it is mounted and takes its listeners away when it goes. begin
 * keeps the flags for loading and failure around start, which waits for the profile, then loads
 * own parties, gates and header side by side, and only then opens what the address names. A failed
 * start is tried again when the network is back, and the caller can do the same with the returned
 * begin.
 */
import { computed, onBeforeUnmount, onMounted } from 'vue'
import { mine, partyEvents } from '#core/parties/own-parties.ts'
import { useCurrent } from '#ui/useCurrent.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { listenWhenConnected } from '#web/realtime/when-connected.ts'
import { openCreatePartyModal } from '../edit/open.ts'
import { viewPartyDetails } from '../party/view-details.ts'
import { state } from '../state.ts'
import { partyOfAddress } from './address.ts'
import { requestBrowserLocation } from './location.ts'
import { checkUrlParams, onStep } from './views.ts'

/** The life of the page. */
export function useStartUp() {
  const isLeft = useIsLeft()
  const { pathname } = location
  // Another page's entries are the site's to answer.
  const onPopstate = () => location.pathname === pathname && onStep()

  async function start() {
    const profile = await window.ProfileCache?.ensureAuthenticated()
    // The page may have been left during the wait, and the state belongs to a module that outlives
    // it.
    if (isLeft()) return
    // Otherwise the sign-in is on its way.
    state.hasFailed = !profile && !window.ProfileCache?._redirecting
    if (!profile) return
    state.userProfile = profile
    await Promise.all([
      mine.read(),
      window.FeatureGates?.ensureLoaded(),
      window.HeaderComponent?.ensureLoaded(),
    ])
    if (isLeft()) return
    window.partyMapApp = { viewPartyDetails }
    // Added before the check above, it could come after the unmounting and would then stay for
    // good. A second start passes the same function, which the browser doesn't add twice.
    window.addEventListener('popstate', onPopstate)
    checkUrlParams()
    const party = partyOfAddress()
    if (party) void viewPartyDetails(party)
    // Not awaited: the gates are asked once more, and there is enough to see meanwhile.
    void window.GateModal?.handleResumeAction({ 'host-party': () => isLeft() || openCreatePartyModal() })
    // Not awaited, as the browser's question may stay open for long and the page would count as
    // loading until then.
    void requestBrowserLocation(isLeft)
  }

  async function begin() {
    state.loading = true
    state.hasFailed = false
    try {
      await start()
    } catch (error) {
      console.error('Parties page init error:', error)
    } finally {
      // Runs after the early returns as well, so loading also ends without a profile.
      state.loading = false
    }
  }
  onMounted(begin)
  // begin clears hasFailed at once, so a second event during a new start does nothing.
  useWindowEvent('lu:network-online', () => void (state.hasFailed && begin()))
  useCurrent(
    [mine],
    computed(() => !state.loading && !state.hasFailed),
  )
  // Listening begins during setup; what the call returns ends it.
  onBeforeUnmount(listenWhenConnected(partyEvents))
  onBeforeUnmount(() => window.removeEventListener('popstate', onPopstate))
  return { begin }
}
