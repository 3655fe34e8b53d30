import { goTo } from '#web/navigation/go-to.ts'
import { state } from '../state.ts'

/** The address says by itself which action goes on there. */
export function returnToGate() {
  if (state.gateReturnTo) goTo(state.gateReturnTo)
}

export const goToVerification = () => goTo('account')
