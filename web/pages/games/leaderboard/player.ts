/*
 * Shows the card of somebody on the leaderboard with the record between the two, and leads on to a
 * challenge. `openLbPlayer` puts the row and a record of zeros into `player` at once, then
 * replaces the record when the answer comes, if that same row is still shown.
 */
import { shallowReactive } from 'vue'
import { fetchHeadToHead } from '#core/games/api.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { LeaderboardRow } from '#core/records/games.ts'
import { openChallengeFlow } from '../flow/flow.ts'

const none = { your_wins: 0, their_wins: 0, streak: 0 }

/** The card of somebody on the board. */
export const player = shallowReactive({
  lbSheetPlayer: null as LeaderboardRow | null,
  /** Games between the two; null when that couldn't be learned. */
  lbH2H: none as typeof none | null,
  lbH2hLoading: false,
})

export async function openLbPlayer(row?: LeaderboardRow | null) {
  if (!row || row.is_me) return
  Object.assign(player, { lbSheetPlayer: row, lbH2H: none, lbH2hLoading: true })
  let between: typeof player.lbH2H = none
  try {
    // The numbers may come under either pair of names: `wins: 3, losses: 1` becomes 3 and 1. An
    // empty reply gives zeros.
    const { your_wins, wins, their_wins, losses, streak } = (await fetchHeadToHead(row.user_id)) ?? {}
    between = {
      your_wins: your_wins || wins || 0,
      their_wins: their_wins || losses || 0,
      streak: streak || 0,
    }
  } catch (error) {
    // They have never played.
    if ((error as ApiErrorShape).status !== 404) between = null
  }
  // Somebody else's card may lie open by now.
  if (player.lbSheetPlayer === row) Object.assign(player, { lbH2H: between, lbH2hLoading: false })
}

export function closeLbPlayer() {
  player.lbSheetPlayer = null
}

export function lbChallengePlayer() {
  // Has to be read before `closeLbPlayer` sets it to null.
  const row = player.lbSheetPlayer
  if (!row) return
  closeLbPlayer()
  // With a person but no game, the flow opens at the choice of a game.
  openChallengeFlow(null, {
    profile_secure_id: row.profile_secure_id ?? undefined,
    nickname: row.name,
    nick_name: row.name,
    profile_photo: row.avatar || null,
  })
}
