/*
 * Gives the biometric policy its address, title, description and visitor modules.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/biometric-policy/',
  title: 'Biometric Data Policy · Lumora',
  description: 'How long biometric data is kept, and how it is destroyed.',
  modules: 'visitor',
})
