/*
 * Brings the trust center to life: it checks the sign-in, hands the trust records to `useCurrent`,
 * and reads the feature gates into `state`. Failures are told from one watcher on `state.failed`,
 * wherever they arose.
 */
import { ref, watch } from 'vue'
import { expireTrust, ownTrust } from '#core/trust/own-trust.ts'
import { useCurrent } from '#ui/useCurrent.ts'
import { useToast } from '#ui/useToast.ts'
import { useSocketEvent } from '#web/realtime/useSocketEvent.ts'
import { featureUnlockStatus, nextSteps } from './next-steps.ts'
import { state } from './state.ts'

/**
 * A caller may pass a refresh that is under way; otherwise the gates are loaded if need be. Both
 * values are plain results, so they must be worked out again after the wait.
 */
async function loadGates(known = window.FeatureGates?.ensureLoaded()) {
  await known
  state.features = featureUnlockStatus()
  state.nextSteps = nextSteps()
}

/** Returns what tries again after a failure. */
export function useStartUp() {
  // Turns true only after the sign-in is confirmed, and stays so.
  const isReady = ref(false)
  useCurrent(ownTrust, isReady)
  watch(
    () => state.failed,
    failed => {
      // The shared module is leading to the sign-in.
      if (!failed || window.ProfileCache?._redirecting) return
      useToast().show('Could not load your verification status. Please try again.', 'error')
    },
  )
  // Points open features, too.
  useSocketEvent('trust_score_changed', () => {
    expireTrust()
    void loadGates(window.FeatureGates?.refresh())
  })

  async function start() {
    // Lets `failed` fall back to false after a lost start, so that the next failure is a change
    // the watcher notices.
    state.isLost = false
    // Once ready, trying again only reads the records; the sign-in and the gates aren't gone
    // through again.
    if (isReady.value) return Promise.all(ownTrust.map(({ read }) => read()))
    await window.HeaderComponent?.ensureLoaded()
    if (!(await window.ProfileCache?.ensureAuthenticated())) {
      // Otherwise the sign-in is on its way.
      state.isLost = !window.ProfileCache?._redirecting
      return
    }
    const returnTo = new URLSearchParams(location.search).get('returnTo')
    // The address can hold anything, so `returnTo` is kept only if the check accepts it, and
    // dropped if there is no check.
    if (returnTo && window.NavigationUtils?.isSafeRedirectUrl?.(returnTo)) state.gateReturnTo = returnTo
    isReady.value = true
    await loadGates()
  }
  void start()
  return start
}
