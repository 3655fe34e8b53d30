import { computed, shallowReactive } from 'vue'
import { fetchReceived, fetchSent } from '#core/games/api.ts'
import { receivedRow, sentRow } from '#core/games/challenge-rows.ts'
import { winPercent } from '#core/games/win-rate.ts'
import type { GameInviteNotice, GameInviteRow, GameStats } from '#core/records/games.ts'
import { fetchStats } from '../api.ts'

const initial = () => ({
  pendingInvites: [] as readonly GameInviteRow[],
  sentInvites: [] as readonly GameInviteRow[],
  myStats: {} as Partial<GameStats>,
  /** Nothing can be said yet. */
  loading: true,
})
/** Who challenges the person, whom they have challenged, and how they have played. */
export const own = shallowReactive(initial())
/** What couldn't be read, which isn't the same as having none. */
const failures = shallowReactive(new Set<string>())

/** Reads one part of it. What was asked for last counts, whichever answer comes last. */
function reader<Reply>(what: string, ask: () => Promise<Reply>, show: (reply: Reply) => void) {
  let latest = 0
  let waiting = 0
  async function read() {
    const mine = ++latest
    waiting++
    try {
      const reply = await ask()
      if (mine !== latest) return
      show(reply)
      failures.delete(what)
    } catch (error) {
      console.warn(`[Games] Could not load ${what}:`, (error as Error).message)
      if (mine === latest) failures.add(what)
    } finally {
      waiting--
    }
  }
  /** The answer that is on its way may not know what has just happened. */
  const readAgain = () => void (waiting && read())
  return { read, readAgain }
}

const received = reader('pending invites', fetchReceived, rows => {
  own.pendingInvites = rows
})
const sent = reader('sent invites', fetchSent, rows => {
  own.sentInvites = rows
})
const played = reader('stats', fetchStats, reply => {
  own.myStats = reply ?? {}
})
export const loadReceived = received.read
export const loadSent = sent.read
export const loadStats = played.read

export async function loadOwn() {
  await Promise.all([loadReceived(), loadSent(), loadStats()])
  own.loading = false
}
/** For somebody who tries again after a failure. */
export function retryOwn() {
  own.loading = true
  return loadOwn()
}

/** Some events have ids as text. */
const isSame = (a: Partial<GameInviteNotice>, b: GameInviteNotice) => String(a.id) === String(b.id)

export function onInvite(invite?: GameInviteNotice) {
  if (!invite || own.pendingInvites.some(row => isSame(invite, row))) return
  own.pendingInvites = [invite as GameInviteRow, ...own.pendingInvites]
  received.readAgain()
}
export function dropReceived(notice?: Partial<GameInviteNotice>) {
  if (notice?.id === undefined || notice.id === null) return
  own.pendingInvites = own.pendingInvites.filter(row => !isSame(notice, row))
  received.readAgain()
}
export function dropSent(notice?: Partial<GameInviteNotice>) {
  if (!notice?.id) return
  own.sentInvites = own.sentInvites.filter(row => !isSame(notice, row))
  sent.readAgain()
}

export const inboxInvites = computed(() => own.pendingInvites.map(receivedRow))
export const arenaGames = computed(() =>
  own.sentInvites.map(sentRow).filter(({ status }) => status === 'accepted' || status === 'pending'),
)

/** The person's record; `win_rate` in whole percent. */
export const stats = computed(() => {
  const { games_played, streak, wins, win_rate } = own.myStats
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
  if (own.loading) return 'loading'
  if (failures.size) return 'failed'
  return !stats.value.gamesPlayed && !own.sentInvites.length ? 'noGamesYet' : 'caughtUp'
})

/** For tests. */
export function resetOwn() {
  Object.assign(own, initial())
  failures.clear()
}
