/*
 * Hands the legal pages to the route table, each behind its own dynamic import.
 */
import { screens } from '../boot/route-table.ts'

export default screens({
  terms: () => import('./TermsView.vue'),
  privacy: () => import('./PrivacyView.vue'),
  'biometric-policy': () => import('./BiometricPolicyView.vue'),
  'your-privacy': () => import('./YourPrivacyView.vue'),
})
