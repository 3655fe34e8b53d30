/*
 * Declares the registration page, which uses the visitor modules and no header.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/register/',
  title: 'Create your account · Lumora',
  modules: 'visitor',
  header: false,
})
