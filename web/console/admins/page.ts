/*
 * Declares the administrators' page, its address and whom it is for.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/admin/admins/',
  title: 'Administrators · Console',
  modules: 'console',
  who: 'super',
})
