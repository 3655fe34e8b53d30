import { computed, toRefs } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import { isUnclear } from '#core/errors/unclear.ts'
import { declineMatch, enqueue, leaveQueue } from '#core/games/api.ts'
import { keepPlace } from '#core/games/own-place.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import type { GameId, MatchReady } from '#core/records/games.ts'
import type { QuickMatchEnqueueReply } from '#core/records/quick-match.ts'
import { useNetwork } from '../native/network.ts'
import { onReturn } from '../native/on-return.ts'
import { whoIsHere } from '../session/who-is-here.ts'
import {
  applyCounts,
  fetchCounts,
  startPolling,
  startWatch,
  stopPolling,
  stopWatch,
} from './quick-match-counts.ts'
import { change, claimed, listOf, state } from './quick-match-state.ts'

/** Milliseconds. */
const TICK = 1000
/** Failures in a row that end the tries to widen a search. */
const WIDENINGS = 3
/** Seconds of a search. */
const WIDEN_SOON = 15
const WIDEN = 20
const WIDEN_AGAIN = 5
const QUIET = 45
const LIMIT = 75
const LONG_LIMIT = 600

/** The game that the current or last search likes best, and those that it may add. */
let preferred: GameId | null = null
let widenTo: GameId[] = []
let failedWidenings = 0
/** The request that widens the search is on its way: the added games may be in the queue already. */
let widening = false
/** The last search's places in the queue are being given up. */
let leaving: Promise<unknown> | undefined
/** The app came back to a search that the backend may have given up long ago. */
let wokeUp = false
/** No widening before this second. */
let widenAt = WIDEN

let place: ReturnType<typeof keepPlace> | undefined
let ticker: ReturnType<typeof setInterval> | undefined
/** Counts the searches that are over: what is answered to one of them doesn't concern the next. */
let over = 0

/** Of a search that is over and done with. */
const fresh = { elapsedSeconds: 0, endReason: null, widened: false, backgrounded: false }

/** All games whose queue the person may be in. */
const queued = () => (widening ? [...new Set([...state.gameIds, ...widenTo])] : state.gameIds)

const isSearching = computed(() => state.status === 'searching')
const isWatching = computed(() => state.watching.length > 0)
const searchPhase = computed(() => {
  const { elapsedSeconds: seconds, widened } = state
  if (!isSearching.value) return 'idle'
  if (seconds >= QUIET) return 'quiet'
  if (widened) return seconds >= WIDEN ? 'wide' : 'looking'
  return seconds >= WIDEN_SOON ? 'widening-soon' : 'looking'
})

interface SearchOptions {
  /** Games that are added when nobody comes for a while. */
  widenTo?: GameId[]
  /** The person does something else meanwhile: the search may last longer. */
  background?: boolean
}

async function startSearch(
  games: GameId | GameId[],
  preferredGame: GameId | null = null,
  options: SearchOptions = {},
): Promise<'matched' | 'searching' | 'error'> {
  const gameIds = listOf(games)
  if (!gameIds.length) return 'error'
  if (isSearching.value) return 'searching'
  preferred = preferredGame
  widenTo = listOf(options.widenTo ?? [])
  failedWidenings = 0
  widenAt = WIDEN
  change({
    ...fresh,
    status: 'searching',
    openToPlay: true,
    gameIds,
    waitingSeconds: 0,
    errorMsg: '',
    backgrounded: options.background === true,
    widened: widenTo.every(id => gameIds.includes(id)),
  })
  const mine = over
  const asking = whoIsHere()
  try {
    // Without a network the last search's cancel waits for one; this search fails at once.
    if (leaving && useNetwork().online.value) await leaving
    if (mine !== over) return 'searching'
    const reply = await queueFor(gameIds, preferred)
    // Also after a cancel: the other player waits.
    if (asking === whoIsHere() && takeMatch(reply, gameIds, mine === over)) return 'matched'
    if (mine === over) startTimers()
    return 'searching'
  } catch (error) {
    if (mine !== over) return 'searching'
    const { detail, message } = error as ApiErrorShape
    stopTimers()
    change({
      status: 'error',
      openToPlay: false,
      errorMsg: shortText(detail ?? message, 'Could not start matchmaking'),
    })
    startPolling()
    // They may wait in the queue all the same, and would be called to a match that they know nothing of.
    if (isUnclear(error)) void leave(gameIds)
    return 'error'
  }
}

/** A cancel can overtake the request that it calls off. The person would stay in the queue, and be called to a match. */
async function queueFor(games: GameId[], preferredGame: GameId | null) {
  const mine = over
  const asking = whoIsHere()
  try {
    return await enqueue(games, preferredGame)
  } finally {
    if (mine !== over && state.status === 'idle' && asking === whoIsHere()) void leave(games)
  }
}

/** Whether the reply brought a match. `isAwaited` while the search that asked still runs. */
function takeMatch(
  { status, match_id, game, opponent }: QuickMatchEnqueueReply,
  games: GameId[],
  isAwaited: boolean,
): boolean {
  if (status !== 'matched' || !match_id) return false
  claim({ match_id, game: game ?? games[0]!, opponent }, isAwaited)
  return true
}

function claim(match: MatchReady, isAwaited = false) {
  // The reply and an event tell of the same match. By the second, the person may be playing it.
  if (claimed.has(match.match_id) && !isAwaited) return
  claimed.add(match.match_id)
  stopTimers()
  change({ status: 'matched', openToPlay: false, backgrounded: false, pendingMatch: match })
}

function startTimers() {
  stopPolling()
  place = keepPlace({
    heard(reply) {
      applyCounts(reply)
      if (typeof reply.waiting_seconds === 'number') state.waitingSeconds = reply.waiting_seconds
      if (reply.status !== 'expired') wokeUp = false
    },
    lost(isCertain) {
      const hasWoken = wokeUp
      end('connection')
      if (isCertain && hasWoken) void searchAgain(false)
    },
  })
  ticker = setInterval(tick, TICK)
}

function stopTimers() {
  widening = wokeUp = false
  place?.end()
  clearInterval(ticker)
  over++
}

/** Not by the clock: while the phone stops the app there is no search either, as the next heartbeat will tell. */
function tick() {
  const seconds = ++state.elapsedSeconds
  if (!state.widened && seconds >= widenAt) void widen()
  if (seconds >= (state.backgrounded ? LONG_LIMIT : LIMIT)) end('empty')
}

async function widen() {
  const games = [...new Set([...state.gameIds, ...widenTo])]
  const mine = over
  state.widened = widening = true
  try {
    const reply = await queueFor(games, preferred ?? games[0]!)
    if (mine !== over) return
    state.gameIds = games
    takeMatch(reply, games, true)
  } catch {
    if (mine !== over || ++failedWidenings >= WIDENINGS) return
    widenAt = state.elapsedSeconds + WIDEN_AGAIN
    state.widened = false
  } finally {
    if (mine === over) widening = false
  }
}

/** The backend drops a place in the queue that falls silent. */
function end(endReason: 'connection' | 'empty') {
  stopTimers()
  change({ status: 'timedout', endReason, backgrounded: false })
  startPolling()
}

async function cancelSearch(): Promise<void> {
  const games = queued()
  stopTimers()
  change({ ...fresh, status: 'idle', openToPlay: false, waitingSeconds: 0, gameIds: [] })
  startPolling()
  // Until then, the counts hold the person's own search.
  if (games.length && (await leave(games))) void fetchCounts()
}

/** False when another search has begun to end meanwhile. */
async function leave(games: GameId[]) {
  const mine = leaveQueue(games).catch(() => {})
  leaving = mine
  await mine
  if (leaving !== mine) return false
  leaving = undefined
  return true
}

const searchAgain = (background: boolean) => startSearch(state.gameIds, preferred, { widenTo, background })

/** Lets the search last longer, or starts the last one anew. */
async function keepSearchingInBackground() {
  if (!isSearching.value) return searchAgain(true)
  state.backgrounded = true
  return 'searching' as const
}

/** For whoever opens the match. */
function takePendingMatch(): MatchReady | null {
  const match = state.pendingMatch
  stopTimers()
  change({ ...fresh, status: 'idle', pendingMatch: null })
  return match
}

async function declinePendingMatch(): Promise<void> {
  const match = takePendingMatch()
  startPolling()
  if (match) await declineMatch(match.match_id).catch(() => {})
}

window.addEventListener('lu:game-match-ready', ({ detail }) => {
  if (!detail?.match_id) return
  // Found just before the cancel has arrived.
  if (leaving && !isSearching.value) claim(detail)
  if (!isSearching.value) return
  const games = queued()
  // A match of a widened search can be announced before the reply that widens it. Others belong to a challenge.
  if (!games.some(game => game === detail.game)) return
  claim(detail)
  // This, too, may be a challenge: a place that stays in the queue would call the person out of the match.
  void leave(games)
})
window.addEventListener('lu:game-match-declined', ({ detail }) => {
  if (!state.pendingMatch || state.pendingMatch.match_id !== detail?.match_id) return
  takePendingMatch()
  startPolling()
})
atSessionEnd(() => {
  stopTimers()
  claimed.clear()
  leaving = undefined
})

// A search that was lost while the person was away is taken up.
onReturn(() => {
  if (isSearching.value) {
    wokeUp = true
    void place?.beat()
  } else if (state.openToPlay && state.status === 'timedout' && state.endReason === 'connection')
    void searchAgain(false)
})

/** Pairs the person with a stranger who wants to play one of the same games. One search for the whole app. */
export const useQuickMatch = () => ({
  ...toRefs(state),
  isSearching,
  isWatching,
  searchPhase,
  countFor: (game: GameId) => state.counts[game] ?? 0,
  startSearch,
  cancelSearch,
  keepSearchingInBackground,
  takePendingMatch,
  declinePendingMatch,
  startWatch,
  stopWatch,
  fetchCounts,
  startPolling,
  stopPolling,
})
