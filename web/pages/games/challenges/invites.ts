import { computed } from 'vue'
import { receivedRow, sentRow } from '#core/games/challenge-rows.ts'
import { received, record, sent } from '#core/games/own-games.ts'
import { winPercent } from '#core/games/win-rate.ts'

/** Who challenges the person, whom they have challenged, and how they have played. */
export const own = [received, sent, record]
/** For somebody who tries again after a failure. */
export function retryOwn() {
  for (const one of own) void one.read()
}

export const inboxInvites = computed(() => (received.value.value ?? []).map(receivedRow))
export const arenaGames = computed(() =>
  (sent.value.value ?? []).map(sentRow).filter(({ status }) => status === 'accepted' || status === 'pending'),
)

/** The person's record; `win_rate` in whole percent. */
export const stats = computed(() => {
  const { games_played, streak, wins, win_rate } = record.value.value ?? {}
  return {
    gamesPlayed: games_played || 0,
    streak: streak || 0,
    wins: wins || 0,
    win_rate: winPercent(win_rate),
  }
})

/** What the top of the page is about. */
export const heroVariant = computed(() => {
  if (inboxInvites.value.length) return 'inbox'
  const missing = own.filter(({ value }) => !value.value)
  if (missing.some(({ error }) => error.value)) return 'failed'
  if (missing.length) return 'loading'
  return !stats.value.gamesPlayed && !sent.value.value?.length ? 'noGamesYet' : 'caughtUp'
})
