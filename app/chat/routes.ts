/*
 * Maps the chat screen to its view, which is imported on demand.
 */
import { screens } from '../boot/route-table.ts'

export default screens({ chat: () => import('./ChatView.vue') })
