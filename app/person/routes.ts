/*
 * Ties the `profile-detail` screen to its view, imported on demand.
 */
import { screens } from '../boot/route-table.ts'

export default screens({ 'profile-detail': () => import('./ProfileDetailView.vue') })
