/*
 * Declares the safety tips page, which loads the visitor modules.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/safety/',
  title: 'Safety Tips · Lumora',
  description: 'How to meet people and stay safe.',
  modules: 'visitor',
})
