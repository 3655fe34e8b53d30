/*
 * Describes the messages page for members: its address, title, modules, style sheet, and the
 * element it is mounted in.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/messages/',
  title: 'Messages',
  modules: 'member',
  moreModules: [
    'shared/components/profile-modal',
    'shared/components/report-modal',
    'shared/utils/gifting',
    'gift-reveal',
  ],
  sheets: ['css/incoming-call'],
  mount: 'main-content',
  who: 'member',
})
