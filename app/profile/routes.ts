/*
 * Registers the profile screen, its view loaded on demand.
 */
import { screens } from '../boot/route-table.ts'

export default screens({ profile: () => import('./ProfileView.vue') })
