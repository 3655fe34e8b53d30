/*
 * Declares the page of flagged messages: address, title, modules and audience.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/admin/moderation/',
  title: 'Flagged messages · Console',
  modules: 'console',
  who: 'admin',
})
