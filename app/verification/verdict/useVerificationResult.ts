import { shallowReadonly, shallowRef } from 'vue'
import { afterTyping } from '#core/page/after-typing.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import type { VerificationResult } from '#core/records/verification.ts'

const verificationResult = shallowRef<VerificationResult | null>(null)

let callOff = () => {}

function show(result: VerificationResult) {
  callOff()
  callOff = afterTyping(() => {
    verificationResult.value = result
  })
}
function dismiss() {
  callOff()
  verificationResult.value = null
}
atSessionEnd(dismiss)

/** The verdict of a face or document check, shown over any screen as long as it is set. */
export const useVerificationResult = () => ({
  verificationResult: shallowReadonly(verificationResult),
  show,
  dismiss,
})
