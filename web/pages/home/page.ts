/*
 * Describes the home page, for members.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/home/',
  title: 'Home',
  modules: 'member',
  who: 'member',
})
