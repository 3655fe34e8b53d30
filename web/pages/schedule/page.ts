/*
 * Declares the schedule page for members: its address, its title and the shared modules it needs
 * beside the member ones.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/schedule/',
  title: 'Schedule',
  modules: 'member',
  moreModules: [
    'shared/components/education-tip',
    'shared/components/safety-checklist',
    'shared/components/report-modal',
    'shared/components/date-feedback-modal',
    'shared/components/date-invite-modal',
    'shared/utils/gifting',
  ],
  who: 'member',
})
