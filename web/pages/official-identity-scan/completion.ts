import { verificationTabKeys } from '#core/storage/verification.ts'
import { goTo } from '#web/navigation/go-to.ts'
import { goOn } from '#web/verification/leave.ts'
import { play } from '#web/verification/play.ts'
import { pause } from '#web/verification/visit.ts'
import { state } from './state.ts'
import type { IdScanOutcome } from './verdict.ts'
import { stopCamera } from './video.ts'

const { idPassed, idStatus, idFailed, idReason } = verificationTabKeys

export const goToReview = () =>
  goTo('security-clearance-review', undefined, '/register/security-clearance-review')

/** Notes how it went, and leads on. Somebody whose document is still looked at goes on as well. */
export async function completeIdVerification({ passed, status, reason }: IdScanOutcome) {
  stopCamera()
  if (passed) {
    sessionStorage.setItem(idPassed, 'true')
    sessionStorage.setItem(idStatus, status)
    void play('playSuccess')
  } else if (status === 'pending') sessionStorage.setItem(idStatus, status)
  else {
    sessionStorage.setItem(idFailed, 'true')
    sessionStorage.setItem(idReason, reason || 'ID verification failed')
    goTo('verification-and-fix-screen', undefined, '/register/verification-and-fix-screen')
    return
  }
  await pause(300)
  // The next page shows the new trust score, and what has opened with it.
  window.ProfileCache?.clearCache()
  void window.FeatureGates?.refresh()?.catch(() => {})
  goOn(state, goToReview)
}
