/*
 * Gives `definePage` the live page's address, title and member settings.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/live/',
  title: 'Live',
  modules: 'member',
  who: 'member',
})
