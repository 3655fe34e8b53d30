/*
 * Declares the trust center's address and audience, with one extra shared module.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/trust-center/',
  title: 'Trust Center',
  modules: 'member',
  moreModules: ['shared/utils/trust-tier-colors'],
  who: 'member',
})
