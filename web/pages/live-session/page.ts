/*
 * Declares the members' page for a live session, with its client module.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/live/session/',
  title: 'Live session',
  modules: 'member',
  moreModules: ['live-client'],
  who: 'member',
})
