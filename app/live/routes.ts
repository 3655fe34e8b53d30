/*
 * Ties the names of five screens to functions that import their views, so a view's code loads when
 * its function is called.
 */
import { screens } from '../boot/route-table.ts'

export default screens({
  live: () => import('./LiveView.vue'),
  'go-live-setup': () => import('./start/GoLiveSetupView.vue'),
  'go-live-audience': () => import('./start/GoLiveAudienceView.vue'),
  'go-live-review': () => import('./start/GoLiveReviewView.vue'),
  'go-live-summary': () => import('./summary/GoLiveEndView.vue'),
})
