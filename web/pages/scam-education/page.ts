/*
 * Declares the scam awareness page, which loads the visitor modules.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/scam-education/',
  title: 'Scam awareness · Lumora',
  description: 'Learn to recognize and avoid common dating scams.',
  modules: 'visitor',
})
