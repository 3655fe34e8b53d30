/*
 * Declares the search screen, its view behind a dynamic import.
 */
import { screens } from '../boot/route-table.ts'

export default screens({ search: () => import('./SearchView.vue') })
