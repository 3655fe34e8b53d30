/*
 * Declares the matches page for members, with its gift, profile and report modules.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/matches/',
  title: 'Matches',
  modules: 'member',
  moreModules: ['shared/utils/gifting', 'shared/components/profile-modal', 'shared/components/report-modal'],
  who: 'member',
})
