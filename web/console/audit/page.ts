/*
 * Declares the audit log's page, its address and whom it is for.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/admin/audit/',
  title: 'Audit log · Console',
  modules: 'console',
  who: 'admin',
})
