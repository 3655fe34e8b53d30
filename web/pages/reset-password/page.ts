/*
 * Declares the reset page, whose sample address carries its token after the `#`.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/password-reset/reset/',
  title: 'New password · Lumora',
  modules: 'visitor',
  header: false,
  sampleQuery: '#token=sample',
})
