/*
 * Defines the security console page: its address, modules and audience.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/admin/security/',
  title: 'Security · Console',
  modules: 'console',
  who: 'admin',
})
