import { shallowReactive } from 'vue'

/** What several parts of the page share. */
export const state = shallowReactive({
  /** Nobody knows who is here. */
  hasFailed: false,
  view: 'hub' as 'hub' | 'leaderboard',
})
