/*
 * Registers the notifications screen; its view is loaded through a dynamic import.
 */
import { screens } from '../boot/route-table.ts'

export default screens({ notifications: () => import('./NotificationsView.vue') })
