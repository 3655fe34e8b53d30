/*
 * Registers the parties page under its address, for members, with the additional shared modules it
 * loads.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/parties/',
  title: 'Parties',
  modules: 'member',
  moreModules: ['shared/utils/gifting', 'shared/utils/geocode', 'shared/components/party-feedback-modal'],
  who: 'member',
})
