/*
 * Declares the settings page, which is for members.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/settings/',
  title: 'Settings',
  modules: 'member',
  who: 'member',
})
