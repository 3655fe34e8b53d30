/*
 * Declares the reports page, which names one module besides the console's.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/admin/reports/',
  title: 'All reports · Console',
  modules: 'console',
  moreModules: ['admin-moderation-pulse'],
  who: 'admin',
})
