import type { Reading } from '../page/reading.ts'
import type { TaxStatus } from '../records/tax.ts'

/** Sends a W-9. If the answer gets lost, the status tells whether it arrived, unless an earlier one is being looked at. */
export async function submitting<Reply>(
  status: Reading<TaxStatus>,
  send: () => Promise<Reply>,
): Promise<Reply | undefined> {
  const before = status.value.value?.tax_profile_status
  if (!before || before === 'pending') return send()
  return status.attempt(send, now => now.tax_profile_status === 'pending')
}
