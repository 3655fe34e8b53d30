/*
 * Registers the security dashboard, whose view is loaded on demand.
 */
import { screens } from '../boot/route-table.ts'

export default screens({ 'security-dashboard': () => import('./SecurityDashboardView.vue') })
