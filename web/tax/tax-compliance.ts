import type { TaxGateDetail } from '#core/records/tax.ts'
import { segment } from '#core/text/segment.ts'
import { directRequest } from '../http/direct.ts'

async function apiFetch<T>(path: string, options?: RequestInit): Promise<T> {
  const reply = await directRequest(path, options)
  const body = await reply.json().catch(() => ({}))
  if (reply.ok) return body
  throw Object.assign(new Error('Tax compliance request failed'), {
    status: reply.status,
    detail: body?.detail,
  })
}

type Failure = { detail?: unknown; response?: { detail?: unknown } } | null | undefined

window.TaxComplianceUtils = {
  getTaxStatus: () => apiFetch('/api/tax/status'),
  submitW9: data =>
    apiFetch('/api/tax/w9', {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(data),
    }),
  get1099: year => apiFetch(`/api/tax/1099/${segment(year)}`),

  handleCashoutGateError(error) {
    const failure = error as Failure
    const detail = (failure?.detail ?? failure?.response?.detail) as Partial<TaxGateDetail> | null | undefined
    if (detail?.reason !== 'tax_verification_required') return false
    window.ToastUtils?.show?.(detail.description || 'Complete your W-9 to continue cashing out.', 'error')
    location.assign('/tax-profile/')
    return true
  },
}
