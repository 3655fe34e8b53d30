/*
 * Names the sign-up screens, each loaded by its own dynamic import.
 */
import { screens } from '../boot/route-table.ts'

export default screens({
  register: () => import('./RegisterView.vue'),
  'verify-email': () => import('./VerifyEmailView.vue'),
  'verify-phone-binding': () => import('./PhoneBindingView.vue'),
})
