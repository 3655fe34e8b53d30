/*
 * Describes the page of the review step, for members.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/live/new/review/',
  title: 'Review & Go Live',
  modules: 'member',
  who: 'member',
})
