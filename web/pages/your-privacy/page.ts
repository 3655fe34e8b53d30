/*
 * Describes the privacy page by its address, title, script bundle and audience.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/your-privacy/',
  title: 'Your Privacy',
  modules: 'member',
  who: 'member',
})
