/*
 * Defines the call history for members, mounted in `main-content`.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/calls/history/',
  title: 'Call history',
  modules: 'member',
  mount: 'main-content',
  who: 'member',
})
