import { ref, shallowRef } from 'vue'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { TaxGateDetail, TaxStatus, W9Submission } from '#core/records/tax.ts'
import { router } from '../boot/router.ts'
import { fetch1099, fetchTaxStatus, sendW9 } from './api.ts'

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
  const taxStatus = shallowRef<TaxStatus | null>(null)
  const loading = ref(false)
  let asked = 0

  async function getTaxStatus() {
    const asking = ++asked
    loading.value = true
    try {
      const status = await fetchTaxStatus()
      if (asking === asked) taxStatus.value = status
      return status
    } finally {
      if (asking === asked) loading.value = false
    }
  }

  async function submitW9(form: W9Submission) {
    const reply = await sendW9(form)
    await getTaxStatus()
    return reply
  }

  return { taxStatus, loading, getTaxStatus, submitW9, get1099: fetch1099, handleCashoutGateError }
}
