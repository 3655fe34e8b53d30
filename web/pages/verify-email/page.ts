/*
 * Declares the email confirmation page; its sample query carries an address.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/register/verify-email/',
  title: 'Confirm your email · Lumora',
  modules: 'visitor',
  sheets: ['css/otp'],
  header: false,
  sampleQuery: '?email=lea@mail.example',
})
