/*
 * Declares the app page's address, texts and a sample query.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/get-app/',
  title: 'Get the Lumora app',
  description: 'This part of Lumora lives in the phone app.',
  modules: 'none',
  sampleQuery: '?next=/profile/AbC123_-',
})
