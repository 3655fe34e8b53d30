import { shortText } from '#core/errors/short-text.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { useToast } from '#ui/useToast.ts'

/** Says why the backend refused something, in its own words where they are meant for people. */
export const sayRefused = (error: unknown, otherwise: string) =>
  useToast().show(shortText((error as ApiErrorShape).detail, otherwise), 'error')

/** The same where tax papers may be missing: the shared module tells so, and leads to where they are filled in. */
export function sayRefusedOrTax(error: unknown, otherwise: string) {
  const isTaxGate =
    (error as ApiErrorShape).status === 403 && window.TaxComplianceUtils?.handleCashoutGateError(error)
  if (!isTaxGate) sayRefused(error, otherwise)
}
