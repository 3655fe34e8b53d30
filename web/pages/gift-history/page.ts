/*
 * Declares the members' Memory Box page and its additional modules.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/gift-history/',
  title: 'Memory Box',
  modules: 'member',
  moreModules: ['shared/components/report-modal', 'shared/components/profile-modal'],
  who: 'member',
})
