import { definePage } from '#web/page.ts'

export default definePage({
  address: '/explorer/',
  // The way to the map from the games.
  aliases: ['/discovery/'],
  title: 'Explore',
  modules: 'member',
  moreModules: [
    'shared/utils/gifting',
    'shared/utils/geocode',
    'shared/components/report-modal',
    'shared/components/date-invite-modal',
  ],
  mount: 'main-content',
  who: 'member',
})
