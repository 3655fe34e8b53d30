/*
 * Declares the "Check your inbox" page for visitors, without a header.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/password-reset/confirmation/',
  title: 'Check your inbox · Lumora',
  modules: 'visitor',
  header: false,
  sampleQuery: '?email=lea@mail.example',
})
