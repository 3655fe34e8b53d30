/*
 * Starts the explorer page once it is mounted and winds it down before it goes. The order counts:
 * the profile comes first, then mode and filters, then the gates and whatever is to be resumed,
 * and only then the listeners and the first search. Gifts, boost, settings and invitations load
 * alongside without being waited for. The page can be left during any wait, so start checks for
 * that before it goes on.
 */
import { onBeforeUnmount, onMounted, shallowRef } from 'vue'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { dismissedTips } from '#web/tips/dismissed.ts'
import { openBulkDialog } from '../bulk/dialogs.ts'
import { loadPendingInvitationReceivers } from '../bulk/invited.ts'
import { loadGiftCatalogAndWallet } from '../contact/purse.ts'
import { showGateBanner } from '../deck/gate-banner.ts'
import { checkLivenessJustVerified } from '../deck/just-verified.ts'
import { fetchBoostStatus, stopBoostCountdown } from '../live/boost.ts'
import { startListening } from '../live/events.ts'
import { startStatusRefresh } from '../live/presence.ts'
import { performFindmeSearch } from '../map/findme.ts'
import { ownSettings } from '../person/own-settings.ts'
import { restoreFilters } from '../search/form.ts'
import { performSearch } from '../search/search.ts'
import { type BulkDialog, state } from '../state.ts'
import { isBulkDialog, updateModeUrl } from './mode.ts'
import { requestGeolocation } from './position.ts'

const TIP = 'first_discovery'

/** The life of the page. Tells whether somebody is here for the first time. */
export function useStartUp() {
  const isLeft = useIsLeft()
  const showFirstDiscoveryTip = shallowRef(false)
  const hasFailed = shallowRef(false)
  // Filled by start and run on unmounting. Whatever is pushed after that would never be stopped,
  // which is why start ends early on a page that was left.
  const stops: (() => void)[] = []

  async function start() {
    const profile = await window.ProfileCache?.ensureAuthenticated()
    if (isLeft()) return
    // Otherwise the sign-in is on its way.
    hasFailed.value = !profile && !window.ProfileCache?._redirecting
    if (!profile) return
    state.currentUser = profile

    const asked = new URLSearchParams(location.search).get('mode')
    // Addresses from when the two dialogs were modes.
    let pending: BulkDialog | undefined
    // The dialog is only noted here and opens at the end of start; the mode below falls to
    // 'explore'.
    if (isBulkDialog(asked)) {
      pending = asked
      history.replaceState(history.state, '', '/explorer/')
    }
    state.currentMode = asked === 'findme' ? 'findme' : 'explore'
    // Needs currentUser, as stored filters are compared with their owner, and has to precede
    // performSearch, which reads the form and stores it again.
    restoreFilters()
    // Not waited for: the first search goes without a position if the browser hasn't answered by
    // then.
    requestGeolocation()

    await Promise.all([window.FeatureGates?.ensureLoaded(), window.HeaderComponent?.ensureLoaded()])
    if (isLeft()) return
    await window.GateModal?.handleResumeAction({
      'bulk-messaging': () => openBulkDialog('bulk-messaging'),
      'bulk-schedule': () => openBulkDialog('bulk-schedule'),
    })
    if (isLeft()) return
    // Only now: what was to be resumed stood in the address.
    updateModeUrl(state.currentMode)
    const isTold = showGateBanner()
    void checkLivenessJustVerified()
    // One thing a visit: people come to meet somebody.
    showFirstDiscoveryTip.value = !isTold && !dismissedTips().has(TIP)

    // First of all: whatever happens while the first cards load is heard.
    stops.push(startListening(), startStatusRefresh())
    void (state.currentMode === 'findme' ? performFindmeSearch() : performSearch())

    void loadGiftCatalogAndWallet()
    // If the page was left meanwhile, the unmount hook has already run, so the countdown is
    // stopped here once more.
    void fetchBoostStatus().then(() => isLeft() && stopBoostCountdown())
    void ownSettings.refresh()
    void loadPendingInvitationReceivers()
    if (pending) openBulkDialog(pending)
  }

  async function begin() {
    state.loading = true
    // A failure is logged and goes no further, so that loading ends in that case too.
    await start().catch(error => console.error('Discovery page init error:', error))
    state.loading = false
  }
  onMounted(begin)
  onBeforeUnmount(() => {
    for (const stop of stops) stop()
    stopBoostCountdown()
  })
  return { begin, hasFailed, showFirstDiscoveryTip }
}
