/*
 * Declares the rose leaderboard screen, its view behind a dynamic import.
 */
import { screens } from '../boot/route-table.ts'

export default screens({ 'rose-leaderboard': () => import('./RoseLeaderboardView.vue') })
