/*
 * Ties two screen names to views that load on demand.
 */
import { screens } from '../boot/route-table.ts'

export default screens({
  schedule: () => import('./ScheduleView.vue'),
  'date-detail': () => import('./DateDetailView.vue'),
})
