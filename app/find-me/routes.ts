/*
 * Ties the name findme to a view loaded by dynamic import.
 */
import { screens } from '../boot/route-table.ts'

export default screens({
  findme: () => import('./FindMeView.vue'),
})
