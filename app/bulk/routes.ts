/*
 * Loads the two bulk views by dynamic import, when their screens are asked for.
 */
import { screens } from '../boot/route-table.ts'

export default screens({
  'bulk-message': () => import('./BulkMessagingView.vue'),
  'bulk-schedule': () => import('./BulkScheduleView.vue'),
})
