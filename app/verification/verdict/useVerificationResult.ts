import { shallowReadonly, shallowRef } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'
import type { VerificationResult } from '#core/records/verification.ts'

const verificationResult = shallowRef<VerificationResult | null>(null)

function show(result: VerificationResult) {
  verificationResult.value = result
}
function dismiss() {
  verificationResult.value = null
}
atSessionEnd(dismiss)

/** The verdict of a face or document check, shown over any screen as long as it is set. */
export const useVerificationResult = () => ({
  verificationResult: shallowReadonly(verificationResult),
  show,
  dismiss,
})
