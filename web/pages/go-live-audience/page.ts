/*
 * Describes the page of the audience step, for members.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/live/new/audience/',
  title: 'Audience',
  modules: 'member',
  who: 'member',
})
