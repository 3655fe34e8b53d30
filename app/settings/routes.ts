/*
 * Maps the name `settings` to a view imported on demand.
 */
import { screens } from '../boot/route-table.ts'

export default screens({ settings: () => import('./SettingsView.vue') })
