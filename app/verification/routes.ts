/*
 * Maps the names of the verification screens to their views, each imported only when its function
 * is called.
 */
import { screens } from '../boot/route-table.ts'

export default screens({
  liveness: () => import('./LivenessView.vue'),
  'verify-id': () => import('./GovernmentIdView.vue'),
  'verify-identity': () => import('./IdentityScanView.vue'),
  'verify-liveness': () => import('./LivenessCheckView.vue'),
  'verify-review': () => import('./SecurityReviewView.vue'),
})
