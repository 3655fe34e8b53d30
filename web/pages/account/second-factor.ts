/*
 * Shows the wanted second factor at once, then sends it. Success makes the profile be read afresh,
 * and failure flips the switch back. A call during a running change is dropped.
 */
import { ref } from 'vue'
import { sayFailed } from '#web/settings/say.ts'
import { account, forgetProfile } from './account.ts'
import { setSecondFactor as send } from './api.ts'

export const isChangingSecondFactor = ref(false)

export async function setSecondFactor(enabled: boolean) {
  if (isChangingSecondFactor.value) return
  isChangingSecondFactor.value = true
  account.mfaEnabled = enabled
  try {
    await send({ enabled })
    forgetProfile()
  } catch (error) {
    account.mfaEnabled = !enabled
    sayFailed(error, 'Failed to update MFA settings')
  } finally {
    isChangingSecondFactor.value = false
  }
}
