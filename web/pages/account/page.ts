/*
 * Declares the account page, which members open, for the build.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/account/',
  title: 'Account',
  modules: 'member',
  who: 'member',
})
