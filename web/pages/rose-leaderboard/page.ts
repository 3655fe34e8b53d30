/*
 * Declares the leaderboard for members, with a script named differently from its folder.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/rose-leaderboard/',
  title: 'Rose Leaderboard',
  description: 'Who received the most roses this week.',
  modules: 'member',
  script: 'hall-of-fame',
})
