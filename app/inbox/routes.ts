/*
 * Names the two inbox screens, whose code is imported on demand.
 */
import { screens } from '../boot/route-table.ts'

export default screens({
  inbox: () => import('./InboxView.vue'),
  messages: () => import('./MessagesView.vue'),
})
