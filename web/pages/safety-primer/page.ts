/*
 * Declares the safety commitment page, with visitor modules and no header.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/safety-primer/',
  title: 'Your safety commitment · Lumora',
  modules: 'visitor',
  header: false,
})
