import { definePage } from '#web/page.ts'

export default definePage({
  // The web server gives this page for `/profile/` with somebody's id, too.
  address: '/profile/view/',
  title: 'Profile',
  modules: 'member',
  moreModules: ['shared/utils/trust-tier-colors'],
  who: 'member',
})
