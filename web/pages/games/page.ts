/*
 * Describes the games page: its address, title and audience.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/',
  title: 'Games - Lumora',
  modules: 'member',
  who: 'member',
  themeTransitions: true,
})
