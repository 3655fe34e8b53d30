/*
 * Declares the account review page: registration step 5, without a header.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/register/security-clearance-review/',
  title: 'Account review · Lumora',
  modules: 'visitor',
  header: false,
  registrationStep: 5,
})
