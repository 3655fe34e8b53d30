/*
 * Defines the notifications page for members: address, title and mount element.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/notifications/',
  title: 'Notifications',
  modules: 'member',
  mount: 'main-content',
  who: 'member',
})
