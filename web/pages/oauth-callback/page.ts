/*
 * Defines the sign-in callback page, with the visitor modules and no header.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/auth/oauth-callback/',
  title: 'Signing in · Lumora',
  modules: 'visitor',
  header: false,
})
