import type { Listeners } from '#core/globals/realtime.ts'
import type { VerificationResult } from '#core/records/verification.ts'

export default {
  // Points open gates, and so does the check that they are for, on whichever device it was passed.
  trust_score_changed: () => void window.FeatureGates?.refresh(),
  verification_result(verdict) {
    // The app has a dialog of its own.
    if (window._verificationPageActive || window.__LU_MOBILE_SPA__) return
    // What it has opened is open from now on, not from the next page on.
    if (verdict.result === 'approved') void window.FeatureGates?.refresh()
    if (window.VerificationResultModal) window.VerificationResultModal.show(verdict)
    else void showWhenLoaded(verdict)
  },
} satisfies Listeners

const DIALOG_SCRIPT = 'vr-modal-script'

/** The dialog comes with the first verdict. Of those that arrive until it is there, the newest is shown. */
async function showWhenLoaded(verdict: VerificationResult) {
  const manager = window.GlobalSocketManager!
  manager._vrPendingData = verdict
  if (document.getElementById(DIALOG_SCRIPT)) return
  const sheet = document.createElement('link')
  Object.assign(sheet, { rel: 'stylesheet', href: '/css/verification-result-modal.css' })
  document.head.append(sheet)
  await manager
    ._injectScript('/js/shared/components/verification-result-modal.js', DIALOG_SCRIPT)
    .catch(() => {})
  if (!window.VerificationResultModal || !manager._vrPendingData) return
  window.VerificationResultModal.show(manager._vrPendingData)
  manager._vrPendingData = null
}
