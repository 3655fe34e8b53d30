/*
 * Declares the forgotten-password page for visitors, without the header.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/password-reset/forgot/',
  title: 'Forgotten password · Lumora',
  modules: 'visitor',
  header: false,
})
