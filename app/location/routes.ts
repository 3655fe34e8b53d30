/*
 * Maps the route name to a view that loads on demand.
 */
import { screens } from '../boot/route-table.ts'

export default screens({
  'allow-location': () => import('./LocationPrimingView.vue'),
})
