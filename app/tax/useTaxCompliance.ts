import { computed } from 'vue'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { reading } from '#core/page/reading.ts'
import type { TaxGateDetail, W9Submission } from '#core/records/tax.ts'
import { fetch1099, fetchTaxStatus, sendW9 } from '#core/tax/api.ts'
import { submitting } from '#core/tax/own-w9.ts'
import { router } from '../boot/router.ts'

/** What the backend says where missing tax information keeps money back; nothing for any other error. */
export function taxGateOf(error: unknown): TaxGateDetail | undefined {
  const detail = Object((error as ApiErrorShape | undefined)?.detail) as Partial<TaxGateDetail>
  return detail.reason === 'tax_verification_required' ? (detail as TaxGateDetail) : undefined
}

/** Leads to the tax profile where an error says that it is needed. Its caller says why. */
function handleCashoutGateError(error: unknown): boolean {
  if (!taxGateOf(error)) return false
  void router.push('/tax-profile')
  return true
}

/** What somebody who earns money has to tell the tax office. Every caller has a status of its own. */
export function useTaxCompliance() {
  const status = reading(fetchTaxStatus)

  async function getTaxStatus() {
    if (!(await status.read())) throw status.error.value
    return status.value.value
  }
  async function submitW9(form: W9Submission) {
    const reply = await submitting(status, () => sendW9(form))
    status.expire()
    return reply
  }

  return {
    /** For `useCurrent`. */
    status,
    /** Nothing until it could be read. */
    taxStatus: computed(() => status.value.value ?? null),
    loading: status.isLoading,
    getTaxStatus,
    submitW9,
    get1099: fetch1099,
    handleCashoutGateError,
  }
}
