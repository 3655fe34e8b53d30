/*
 * Declares the phone page as step 2 of the registration.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/register/phone-binding-verification/',
  title: 'Your phone · Lumora',
  modules: 'visitor',
  sheets: ['css/otp'],
  header: false,
  registrationStep: 2,
})
