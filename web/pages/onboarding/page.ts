/*
 * Describes the onboarding page for members, which has no header.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/onboarding/',
  title: 'Your profile · Lumora',
  modules: 'member',
  header: false,
  who: 'member',
})
