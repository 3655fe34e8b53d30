/*
 * Declares the members' Gift Shop page and its tax module.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/gifts/',
  title: 'Gift Shop',
  modules: 'member',
  moreModules: ['shared/utils/tax-compliance'],
  who: 'member',
})
