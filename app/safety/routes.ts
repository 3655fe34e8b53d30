/*
 * Declares the four safety screens by route name, each view behind a dynamic import.
 */
import { screens } from '../boot/route-table.ts'

export default screens({
  'accept-terms': () => import('./AcceptTermsView.vue'),
  'safety-primer': () => import('./SafetyPrimerView.vue'),
  safety: () => import('./SafetyView.vue'),
  'scam-education': () => import('./ScamEducationView.vue'),
})
