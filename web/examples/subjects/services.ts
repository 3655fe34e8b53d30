/*
 * Calls address search and tax helpers directly; each handler returns the call's result and shows
 * nothing of it itself.
 */
import type { Subject } from '../subject.ts'

export default {
  title: 'Services',
  buttons: {
    'Search “park”': () => window.GeocodeUtils?.searchAddress('park', { proximity: '-73.98,40.66' }),
    'Tax status': () => window.TaxComplianceUtils?.getTaxStatus(),
    'Refused for tax': () =>
      window.TaxComplianceUtils?.handleCashoutGateError({ detail: { reason: 'tax_verification_required' } }),
  },
} satisfies Subject
