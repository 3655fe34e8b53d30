import { readDocumentStatus, sendDocument } from '#core/verification/api.ts'
import { useToast } from '#ui/useToast.ts'
import { here, pause } from '#web/verification/visit.ts'
import { completeIdVerification } from './completion.ts'
import { state } from './state.ts'
import { type IdScanOutcome, mapVerificationResponse } from './verdict.ts'

/** Milliseconds between two looks at a review, and how long somebody waits for its end. */
const LOOK_EVERY = 4000
const PATIENCE = 5 * 60_000

/** Waits for the end of a review; after five minutes it is still pending. */
async function pollVerificationUntilTerminal(): Promise<IdScanOutcome> {
  const began = Date.now()
  while (Date.now() - began < PATIENCE) {
    const outcome = await here(readDocumentStatus())
      .then(mapVerificationResponse)
      .catch((error: unknown) => console.warn('[ID scan] The review could not be asked for:', error))
    if (outcome && ['approved', 'rejected', 'failed'].includes(outcome.status)) return outcome
    await pause(LOOK_EVERY)
  }
  return { passed: false, status: 'pending', reason: null }
}

/** Sends the photo that the page holds, and acts on the verdict. */
export async function submitIdVerification() {
  if (state.submission !== 'none') return
  const { show, clear } = useToast()
  // Notices wait for each other: the verdict on this photo comes first.
  clear()
  state.submission = 'sent'
  state.canFinish = false
  try {
    if (!state.capturedIdImage) throw new Error('There is no photo')
    const reply = await here(sendDocument({ id_image: state.capturedIdImage, format: 'base64' }))
    let outcome = mapVerificationResponse(reply ?? { status: 'pending' })
    if (outcome.status === 'pending' && state.fromTrustCenter) {
      show('ID submitted. Waiting for review to complete...', 'info')
      state.submission = 'in review'
      outcome = await pollVerificationUntilTerminal()
    }
    if (outcome.status === 'pending')
      show("ID submitted for review. You can continue — we'll notify you on approval.", 'info')
    await completeIdVerification(outcome)
  } catch (error) {
    console.error('[ID scan] The photo could not be checked:', error)
    show('Verification failed. Please try again.', 'error')
    state.submission = 'none'
    state.canFinish = true
  }
}
