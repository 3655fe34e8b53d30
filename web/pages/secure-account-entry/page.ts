/*
 * Declares the account entry page: registration step 1, without a header.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/register/secure-account-entry/',
  title: 'Your account · Lumora',
  modules: 'visitor',
  header: false,
  registrationStep: 1,
})
