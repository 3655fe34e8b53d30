/*
 * Connects the page to the identity service. A token and a script are fetched first; once both are
 * there, the kit can be launched in place of the page's own guidance. When the kit reports a
 * submission, a loop asks for the verdict and passes it on to completion. The kit lives in the
 * shared state and is released before a new one is built and when the visit ends.
 */
import { verificationTabKeys } from '#core/storage/verification.ts'
import { useToast } from '#ui/useToast.ts'
import { apiBase } from '#web/http/api-base.ts'
import { askForVendor, readVendorStatus } from '#web/verification/api.ts'
import { here, pause } from '#web/verification/visit.ts'
import { completeIdVerification } from './completion.ts'
import { startIdDetection } from './guidance.ts'
import { resetScan } from './scan.ts'
import { state } from './state.ts'
import { approval } from './verdict.ts'

/** Milliseconds between two looks at the service's verdict. */
const LOOK_EVERY = 2000

/** Asks whether an identity service takes this person's document, and loads its script then. */
export async function initializeSumsub() {
  // On a developer's machine, the page takes the photo.
  if (['localhost', '127.0.0.1'].includes(location.hostname) || !window.ApiUtils) return
  try {
    const { applicantId, mock, token } = await here(askForVendor())
    // Kept for checkVerificationStatus, which prefers it to the id that the kit reports.
    sessionStorage.setItem(verificationTabKeys.applicant, applicantId)
    state._sumsubMockMode = mock === true
    if (mock) return
    state.sumsubAccessToken = token ?? ''
    if (!window.SumsubWebSdk) loadKit()
  } catch (error) {
    console.warn('[ID scan] No identity service:', error)
    // A failed request counts like a refusal: isKitUsable stays false and the scan goes on with
    // the page's guidance.
    state._sumsubMockMode = true
  }
}

/** Nobody waits for it: until it is there, the page takes the photo. */
function loadKit() {
  const { src, integrity } = __IDENTITY_KIT__
  const script = document.createElement('script')
  // A relative src is resolved against the API's base, or against the page's address when there is
  // none. The browser can check the integrity of a script from another origin only if it is
  // requested with CORS, hence crossOrigin.
  Object.assign(script, {
    src: new URL(src, apiBase('keep') || location.href).href,
    integrity,
    crossOrigin: 'anonymous',
    onerror: () =>
      console.error(
        "[ID scan] The identity service's script did not load. If the service has changed it, its integrity value needs to be pinned anew.",
      ),
  })
  document.head.append(script)
}

/**
 * The script may still be loading when the token is there, so both are asked for at the moment of
 * use.
 */
export const isKitUsable = () => !!state.sumsubAccessToken && !!window.SumsubWebSdk && !state._sumsubMockMode

/** Hands over to the service's own steps. */
export function startSumsubVerification() {
  releaseKit()
  try {
    const kit = new window.SumsubWebSdk!().accessToken(state.sumsubAccessToken).build()
    state.sumsubSDK = kit
    kit.on('idCheck.onStepCompleted', step => console.log('[ID scan] Step completed', step))
    kit.on('idCheck.onApplicantSubmitted', payload => void checkVerificationStatus(payload?.applicantId))
    kit.on('idCheck.onError', () => {
      useToast().show('ID verification error. Please try again.', 'error')
      resetScan()
    })
    // Launched last, so that no event comes before its listener.
    kit.launch()
  } catch (error) {
    console.warn("[ID scan] The identity service's steps did not start:", error)
    startIdDetection()
  }
}

/**
 * Keeps a second submission event from starting a second loop; endKit sets it back.
 */
let isChecking = false

/** Asks for the verdict until there is one. */
async function checkVerificationStatus(submitted = '') {
  if (isChecking) return
  isChecking = true
  const applicant = sessionStorage.getItem(verificationTabKeys.applicant) || submitted
  for (;;) {
    // A failed request gives no status, so the loop pauses and asks again.
    const reply = await here(readVendorStatus(applicant)).catch(() => undefined)
    const status = reply?.status
    if (status === 'approved') return completeIdVerification(approval)
    if (status === 'rejected' || status === 'failed')
      return completeIdVerification({ passed: false, status, reason: reply?.reason })
    await pause(LOOK_EVERY)
  }
}

function releaseKit() {
  try {
    state.sumsubSDK?.cleanup?.()
  } catch (error) {
    console.warn('[ID scan]', error)
  }
  // Reached even when cleanup throws, so a broken kit is not kept.
  state.sumsubSDK = null
}

export function endKit() {
  isChecking = false
  releaseKit()
}
