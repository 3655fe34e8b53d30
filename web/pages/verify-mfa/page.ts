/*
 * Declares the second sign-in step; its sample query carries a pending id.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/register/verify-mfa/',
  title: 'Second step · Lumora',
  modules: 'visitor',
  sheets: ['css/otp'],
  header: false,
  sampleQuery: '?pending_id=sample',
})
