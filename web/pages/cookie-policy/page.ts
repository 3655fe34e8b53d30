/*
 * Gives the cookie policy its address, title, description and visitor modules.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/cookie-policy/',
  title: 'Cookie Policy · Lumora',
  description: 'Which cookies Lumora uses, and how to decide about them.',
  modules: 'visitor',
})
