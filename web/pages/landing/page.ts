/*
 * Declares the visitors' page at the root address, with the footer as an additional module.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/',
  title: 'Lumora: dating with people you can trust',
  description: 'Every profile earns a trust score based on real community feedback.',
  modules: 'visitor',
  moreModules: ['shared/components/footer'],
})
