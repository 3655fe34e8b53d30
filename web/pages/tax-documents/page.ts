/*
 * Declares the tax documents page for members, with the tax module added.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/tax-documents/',
  title: 'Tax Documents',
  modules: 'member',
  moreModules: ['shared/utils/tax-compliance'],
  who: 'member',
})
