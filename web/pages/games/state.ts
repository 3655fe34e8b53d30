import { shallowReactive } from 'vue'
import type { GamePopularity } from '#core/records/games.ts'

/** What several parts of the page share. */
export const state = shallowReactive({
  /** Nobody knows who is here. */
  hasFailed: false,
  view: 'hub' as 'hub' | 'leaderboard',
  /** People who have played each game in the last seven days. */
  popularPlays: [] as readonly GamePopularity[],
})
