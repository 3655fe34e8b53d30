/*
 * Registers the `explorer` screen, whose view is loaded only on demand.
 */
import { screens } from '../boot/route-table.ts'

export default screens({ explorer: () => import('./ExplorerView.vue') })
