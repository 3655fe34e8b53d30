/*
 * Ties each sign-in screen to a function that imports its view, so a view loads only when that
 * function is called.
 */
import { screens } from '../boot/route-table.ts'

export default screens({
  biometric: () => import('./BiometricView.vue'),
  'forgot-password': () => import('./ForgotPasswordView.vue'),
  login: () => import('./LoginView.vue'),
  'reset-password': () => import('./ResetPasswordView.vue'),
  'verify-mfa': () => import('./VerifyMfaView.vue'),
  welcome: () => import('./WelcomeView.vue'),
})
