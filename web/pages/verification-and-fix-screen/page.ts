/*
 * Declares the page for a refused ID, with visitor modules and no header.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/register/verification-and-fix-screen/',
  title: 'Your ID needs another look · Lumora',
  modules: 'visitor',
  header: false,
})
