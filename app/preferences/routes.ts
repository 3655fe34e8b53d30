/*
 * Registers one screen, whose view comes by dynamic import.
 */
import { screens } from '../boot/route-table.ts'

export default screens({ 'explorer-preferences': () => import('./ExplorerPreferencesView.vue') })
