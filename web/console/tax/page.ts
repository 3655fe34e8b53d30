/*
 * Defines the tax console page: its address, modules and audience.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/admin/tax/',
  title: 'Tax · Console',
  modules: 'console',
  who: 'admin',
})
