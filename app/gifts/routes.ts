/*
 * Ties two gift screens to views that are loaded only when their function is called.
 */
import { screens } from '../boot/route-table.ts'

export default screens({
  gifts: () => import('./shop/GiftsView.vue'),
  'gift-history': () => import('./history/GiftHistoryView.vue'),
})
