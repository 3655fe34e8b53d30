/*
 * Defines the moderation history page: its address, modules and audience.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/admin/user-moderation/',
  title: 'History · Console',
  modules: 'console',
  who: 'admin',
})
