/*
 * Declares the tax profile page for members, with the tax module added.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/tax-profile/',
  title: 'Tax Profile',
  modules: 'member',
  moreModules: ['shared/utils/tax-compliance'],
  who: 'member',
})
