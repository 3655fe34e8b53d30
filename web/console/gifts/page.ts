/*
 * Declares the gifts page: its address, title, modules and audience.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/admin/gifts/',
  title: 'Gifts · Console',
  modules: 'console',
  who: 'admin',
})
