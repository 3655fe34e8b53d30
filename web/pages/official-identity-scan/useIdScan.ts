/*
 * Ties the scan page to a visit. Opening it fills the state afresh and marks the page as active on
 * window; leaving it takes the mark away and switches off camera and kit. Coming back resets the
 * scan but keeps a photo. Meanwhile a verdict from the socket can finish the verification without
 * any request from here.
 */
import type { VerificationResult } from '#core/records/verification.ts'
import { useReturn } from '#web/frame/useReturn.ts'
import { useSocketEvent } from '#web/realtime/useSocketEvent.ts'
import { readEntry } from '#web/verification/entry.ts'
import { play } from '#web/verification/play.ts'
import { pause, useVisitEnd } from '#web/verification/visit.ts'
import { completeIdVerification } from './completion.ts'
import { stopIdDetection } from './guidance.ts'
import { endScan, resetScan } from './scan.ts'
import { blankState, state } from './state.ts'
import { endKit } from './vendor.ts'
import { approval } from './verdict.ts'

/** Milliseconds that the good news stays readable. */
const READ = 2500

const showVerificationPulseSuccess = () => {
  state.isVerified = true
}

async function onVerdict({ type, result, rejection_reason }: VerificationResult) {
  // Verdicts on other kinds of verification arrive by the same event and are passed over.
  if (type !== 'gov_id') return
  stopIdDetection()
  if (result !== 'approved') {
    const reason = rejection_reason || 'ID verification was not approved. Please try again.'
    return completeIdVerification({ passed: false, status: 'rejected', reason })
  }
  showVerificationPulseSuccess()
  void play('playSuccess')
  // Completion comes after the pause, so that the success message can be read first.
  await pause(READ)
  await completeIdVerification(approval)
}

/** The backend also tells the verdict by itself: the page shows it in place of the site's dialog. */
const initVerificationSocketListener = () => useSocketEvent('verification_result', onVerdict)

/** The page's start and end. */
export function useIdScan() {
  const start = () => {
    window._verificationPageActive = true
  }
  start()
  // The entry's values come last and win over the blank ones.
  Object.assign(state, blankState(), readEntry())
  useVisitEnd(() => {
    window._verificationPageActive = false
    endScan()
    endKit()
  })
  useReturn(() => {
    start()
    resetScan()
    // resetScan leaves these three alone. A held photo can be sent again at once; without one the
    // button stays off.
    Object.assign(state, { isVerified: false, submission: 'none', canFinish: !!state.capturedIdImage })
  })
  initVerificationSocketListener()
}
