/*
 * Mounts the rose leaderboard's component as soon as the module runs.
 */
import { mountPage } from '#web/frame/mount.ts'
import RoseLeaderboardPage from './RoseLeaderboardPage.vue'

mountPage(RoseLeaderboardPage)
