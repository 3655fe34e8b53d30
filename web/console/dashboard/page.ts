/*
 * Declares the dashboard's address, title, modules and audience.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/admin/',
  title: 'Dashboard · Console',
  modules: 'console',
  moreModules: ['admin-moderation-pulse'],
  script: 'admin',
  who: 'admin',
})
