/*
 * Declares the terms page, with a description, for the visitor modules.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/terms/',
  title: 'Terms of Service · Lumora',
  description: 'The agreement between you and Lumora.',
  modules: 'visitor',
})
