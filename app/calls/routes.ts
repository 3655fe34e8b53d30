/*
 * Registers the call history screen, whose view loads on demand.
 */
import { screens } from '../boot/route-table.ts'

export default screens({
  'call-history': () => import('./history/CallHistoryView.vue'),
})
