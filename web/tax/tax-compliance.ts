import type { TaxGateDetail } from '#core/records/tax.ts'
import { goTo } from '../navigation/go-to.ts'
import { get1099, getTaxStatus, submitW9 } from './api.ts'

type Failure = { detail?: unknown; response?: { detail?: unknown } } | null | undefined

window.TaxComplianceUtils = {
  getTaxStatus,
  submitW9,
  get1099,

  handleCashoutGateError(error) {
    const failure = error as Failure
    const detail = (failure?.detail ?? failure?.response?.detail) as Partial<TaxGateDetail> | null | undefined
    if (detail?.reason !== 'tax_verification_required') return false
    window.ToastUtils?.show?.(detail.description || 'Complete your W-9 to continue cashing out.', 'error')
    goTo('/tax-profile/')
    return true
  },
}
