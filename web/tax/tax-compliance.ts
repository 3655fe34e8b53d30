/*
 * Publishes the tax requests on `window`, with empty replies smoothed over, and handles the
 * cashout refusal that asks for tax information.
 */
import type { TaxGateDetail } from '#core/records/tax.ts'
import { fetch1099, fetchTaxStatus, sendW9 } from '#core/tax/api.ts'
import { direct } from '../http/direct.ts'
import { goTo } from '../navigation/go-to.ts'

type Failure = { detail?: unknown; response?: { detail?: unknown } } | null | undefined

/** A good reply may be empty. */
const orEmpty = <Reply>(asked: Promise<Reply>): Promise<Reply> =>
  asked.catch(error => {
    // Parsing an empty body throws a SyntaxError, and so does malformed JSON; both become `{}`.
    // Other failures reach the caller unchanged.
    if (error.name === 'SyntaxError') return {} as Reply
    throw error
  })

window.TaxComplianceUtils = {
  getTaxStatus: () => orEmpty(fetchTaxStatus(direct)),
  submitW9: data => orEmpty(sendW9(data, direct)),
  get1099: year => orEmpty(fetch1099(year, direct)),

  handleCashoutGateError(error) {
    const failure = error as Failure
    // The detail may sit on the error itself or on its `response`; the first one present wins.
    const detail = (failure?.detail ?? failure?.response?.detail) as Partial<TaxGateDetail> | null | undefined
    if (detail?.reason !== 'tax_verification_required') return false
    window.ToastUtils?.show?.(detail.description || 'Complete your W-9 to continue cashing out.', 'error')
    goTo('/tax-profile/')
    return true
  },
}
