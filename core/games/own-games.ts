import type { Listeners } from '../globals/realtime.ts'
import { reading, readingsById } from '../page/reading.ts'
import type { GameInviteRequest, GameInviteRow, LeaderboardRow, LeaderboardScope } from '../records/games.ts'
import * as api from './api.ts'
import { tellAnswered } from './own-answers.ts'
import { challenge, takeUp } from './own-challenges.ts'

// What the person has among the games, the same for every screen. Pages of games, which have no readings, challenge and
// accept by `own-challenges.ts`.

/** Who challenges the person, and whom they have challenged. */
export const received = reading(api.fetchReceived)
export const sent = reading(api.fetchSent)
/** How the person has played. */
export const record = reading(api.fetchStats)
export const popular = reading(api.fetchPopular)

const completeRow = (row: api.SentRow): LeaderboardRow => ({
  ...row,
  avatar: row.avatar || null,
  score: row.score ?? 0,
  played: row.played ?? 0,
  is_me: !!row.is_me,
  change: row.change ?? 0,
  profile_secure_id: row.profile_secure_id ?? null,
})
const board = (scope: LeaderboardScope) =>
  reading(async () => (await api.fetchLeaderboard(scope)).map(completeRow))
export const boards = { weekly: board('weekly'), matches: board('matches'), 'all-time': board('all-time') }

/** How a match has ended, by its id. */
export const resultOf = readingsById(api.fetchMatchResult)

/** To be heard on the connection. */
export const gameEvents: Listeners = {
  game_invite: received.expire,
  game_invite_withdrawn: received.expire,
  game_invite_accepted: sent.expire,
  game_invite_declined: sent.expire,
  match_ended() {
    for (const one of [received, sent, record, resultOf, ...Object.values(boards)]) one.expire()
  },
}
// Withdrawn, or answered by another script of this window.
window.addEventListener('games:invite-cancelled', received.expire)

export async function sendInvite(invite: GameInviteRequest) {
  try {
    return await challenge(invite)
  } finally {
    sent.expire()
  }
}

const isNot = (id: api.InviteId) => (row: GameInviteRow) => String(row.id) !== String(id)

export async function acceptInvite(id: api.InviteId) {
  try {
    const match = await takeUp(id)
    const isOther = isNot(id)
    received.change(now => now.map(row => (isOther(row) ? row : { ...row, ...match, status: 'accepted' })))
    return match
  } finally {
    received.expire()
  }
}
export async function declineInvite(id: api.InviteId) {
  const isOther = isNot(id)
  await received.attempt(
    () => api.declineInvite(id),
    now => now.every(isOther),
  )
  received.change(now => now.filter(isOther))
  tellAnswered(id)
}
export async function nudgeInvite(id: api.InviteId) {
  try {
    await api.nudgeInvite(id)
  } finally {
    // It may have been answered meanwhile.
    sent.expire()
  }
}
