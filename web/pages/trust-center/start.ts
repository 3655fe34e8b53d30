import { readScore } from '#core/trust/own-score.ts'
import { useToast } from '#ui/useToast.ts'
import { goTo } from '#web/navigation/go-to.ts'
import { fetchHistory, fetchScore, fetchVerificationStatus } from './api.ts'
import { featureUnlockStatus, nextSteps } from './next-steps.ts'
import { state } from './state.ts'

async function readTrustData() {
  const [score, status, history] = await Promise.all([
    fetchScore(),
    fetchVerificationStatus(),
    fetchHistory(),
  ])
  state.own = readScore(score)
  state.verificationStatus = status ?? {}
  state.history = Array.isArray(history) ? history : []
}

/** Shows all three replies or none. */
export async function loadTrustData() {
  state.loading = true
  state.failed = false
  try {
    await readTrustData()
  } catch (error) {
    state.failed = true
    // The shared module is leading to the sign-in.
    if ((error as Error).message === 'Authentication required') return
    console.error('Error loading trust data:', error)
    useToast().show('Could not load your verification status. Please try again.', 'error')
  } finally {
    state.loading = false
  }
}

async function loadGates(known = window.FeatureGates?.ensureLoaded()) {
  await known
  state.features = featureUnlockStatus()
  state.nextSteps = nextSteps()
}

/** Follows what another device, or somebody else, has changed. What stands here stays until it is known. */
export async function renew() {
  if (state.loading || state.failed) return
  await Promise.all([readTrustData(), loadGates(window.FeatureGates?.refresh())]).catch(() => {})
}

async function begin() {
  await window.HeaderComponent?.ensureLoaded()
  if (!(await window.ProfileCache?.ensureAuthenticated())) {
    // Otherwise the sign-in is on its way.
    state.failed = !window.ProfileCache?._redirecting
    return
  }
  const returnTo = new URLSearchParams(location.search).get('returnTo')
  if (returnTo && window.NavigationUtils?.isSafeRedirectUrl?.(returnTo)) state.gateReturnTo = returnTo
  await Promise.all([loadTrustData(), loadGates()])
}

export async function start() {
  state.loading = true
  state.failed = false
  try {
    await begin()
  } catch (error) {
    console.error('Trust center init error:', error)
  } finally {
    state.loading = false
  }
}

/** The address says by itself which action goes on there. */
export function returnToGate() {
  if (state.gateReturnTo) goTo(state.gateReturnTo)
}
