/*
 * Ties `trust-center` to its view, imported only when the loader runs.
 */
import { screens } from '../boot/route-table.ts'

export default screens({ 'trust-center': () => import('./TrustCenterView.vue') })
