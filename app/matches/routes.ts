/*
 * Declares the matches screen, with its view behind a dynamic import.
 */
import { screens } from '../boot/route-table.ts'

export default screens({ matches: () => import('./MatchesView.vue') })
