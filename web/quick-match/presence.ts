import { isUnclear } from '#core/errors/unclear.ts'
import { declineMatch, enqueue, leaveQueue } from '#core/games/api.ts'
import { keepPlace } from '#core/games/own-place.ts'
import type { QuickMatchPresenceModule } from '#core/globals/realtime.ts'
import type { MatchReady } from '#core/records/games.ts'
import type { QuickMatchEnqueueReply, QuickMatchIntent } from '#core/records/quick-match.ts'
import { gameKeys } from '#core/storage/games.ts'
import { whenParsed } from '../frame/dom.ts'
import { enterMatch, matchAddress } from '../games/game-page.ts'
import { isInFrame } from '../realtime/frame.ts'
import { storedToken } from '../session/tokens.ts'
import { forgetIntent, keepIntent, readIntent } from './intent.ts'
import { showPrompt } from './prompt.ts'

/** Milliseconds that a hidden tab leaves a match to the others. */
const HIDDEN = 1000
/** How often a place in the queue that was lost is taken again. */
const RENEWALS = 3

/** Requests under way that enter or leave the queue. */
let moving = 0

async function move<T>(request: Promise<T>): Promise<T> {
  moving++
  try {
    return await request
  } finally {
    moving--
  }
}
const tell = (name: 'lu:quick-match-counts' | 'lu:quick-match-stopped', detail?: unknown) =>
  window.dispatchEvent(new CustomEvent(name, { detail }))

let place: ReturnType<typeof keepPlace> | undefined
let renewals = 0
/** How often this page began a search or gave one up. */
let choices = 0
let pending: { match: MatchReady; prompt: HTMLElement } | undefined

function stopHeartbeat() {
  place?.end()
  place = undefined
}

function endSearch() {
  stopHeartbeat()
  forgetIntent()
}
function giveUp() {
  endSearch()
  tell('lu:quick-match-stopped')
}

/** `dropped`: the search was ended or replaced while the request was under way. */
type Outcome = 'open' | 'failed' | 'dropped'

async function enter(): Promise<Outcome> {
  const intent = readIntent()
  if (!intent || !window.ApiUtils) return 'failed'
  const isCurrent = () => readIntent()?.at === intent.at
  const chosen = choices
  let reply: QuickMatchEnqueueReply
  try {
    reply = await move(enqueue(intent.game_ids, intent.preferred))
  } catch (error) {
    if (!isCurrent()) return 'dropped'
    presence.failure = error
    endSearch()
    // They may wait in the queue all the same, and would be called to a match that they have given up.
    if (isUnclear(error)) void leave(intent)
    return 'failed'
  }
  const { status, match_id, game, opponent } = reply
  if (status === 'matched' && match_id) {
    // The realtime event may have been quicker than this reply.
    if (window.__LU_QM_HANDLED_MATCH__ === match_id) return 'open'
    if (chosen !== choices) {
      decline(match_id)
      return 'dropped'
    }
    // Where the search has ended meanwhile, another tab has taken the match up: this one only asks.
    offer({ match_id, game: game!, opponent }, isCurrent() && mayLeavePage())
    return 'open'
  }
  if (!isCurrent()) {
    void leave(intent)
    return 'dropped'
  }
  stopHeartbeat()
  place = keepPlace({
    heard: reply => tell('lu:quick-match-counts', reply),
    lost: isExpired => (isExpired ? renew() : giveUp()),
  })
  return 'open'
}

/** Leaves the queues of a search, except those that a newer one waits in. */
async function leave({ game_ids }: QuickMatchIntent) {
  const wanted = readIntent()?.game_ids ?? []
  const left = game_ids.filter(id => !wanted.includes(id))
  // Where that fails, the place lapses by itself.
  if (left.length && window.ApiUtils) await move(leaveQueue(left)).catch(() => {})
}

/** Frees the other player, who would otherwise wait in vain. */
function decline(match_id: string) {
  window.__LU_QM_HANDLED_MATCH__ = match_id
  declineMatch(match_id).catch(() => {})
}

async function renew() {
  stopHeartbeat()
  if (renewals >= RENEWALS) return giveUp()
  renewals++
  if ((await enter()) === 'failed') giveUp()
}

/** Whoever plays somebody already would be called out of that match, and lose it. */
const playedMatch = () => new URLSearchParams(location.search).get('match')
/** Whoever is at the games expects to play. */
const mayLeavePage = () => location.pathname.startsWith('/games') && !playedMatch()

function offer(match: MatchReady, mayLeave = mayLeavePage()) {
  if (!match?.match_id || !match.game) return
  // First of all: the realtime connection asks right after it has told of the match.
  window.__LU_QM_HANDLED_MATCH__ = match.match_id
  const intent = readIntent()
  endSearch()
  // A challenge may have led to the match. The search would go on then, and call them out of it to another one.
  if (intent) void leave(intent)
  // The visible tab first: only one enters.
  if (mayLeave) return document.hidden ? void setTimeout(enterMatch, HIDDEN, match) : enterMatch(match)
  removePrompt()
  const prompt = showPrompt(match, {
    later() {
      removePrompt()
      decline(match.match_id)
    },
    play() {
      removePrompt()
      play(match)
    },
  })
  pending = { match, prompt }
}

function removePrompt() {
  pending?.prompt.remove()
  pending = undefined
}

function play(match: MatchReady) {
  const address = matchAddress(match)
  if (!address) return console.warn('[QuickMatch] Unknown game', match.game)
  location.href = address
  localStorage.setItem(gameKeys.enteredMatch, match.match_id)
}

const presence: QuickMatchPresenceModule = {
  isOpen: () => !!readIntent(),
  async start(games, preferred = null) {
    choices++
    const before = readIntent()
    keepIntent(games, preferred)
    renewals = 0
    presence.failure = undefined
    // The queues add up: whoever wants one game now would be called to another.
    if (before) void leave(before)
    return (await enter()) === 'open'
  },
  async stop() {
    choices++
    const intent = readIntent()
    endSearch()
    if (intent) await leave(intent)
  },
}

/** Keeps a search open from page to page. Frames leave that to the page around them, the app does it itself. */
export function installQuickMatch() {
  if (window.__LU_MOBILE_SPA__ || isInFrame()) return
  window.QuickMatchPresence = presence
  window.addEventListener('lu:game-match-ready', ({ detail }) => {
    const played = playedMatch()
    if (readIntent() || place) offer(detail)
    // Found while the person was just giving the search up, or plays somebody else: nobody is pulled into a game then.
    else if (moving || (played && played !== detail?.match_id)) offer(detail, false)
    // Other matches belong to a lobby or a challenge.
  })
  window.addEventListener('lu:game-match-declined', ({ detail }) => {
    if (pending && pending.match.match_id === detail?.match_id) removePrompt()
  })
  // Played in another tab: "Not now" would end it here.
  window.addEventListener('storage', ({ key, newValue }) => {
    if (key === gameKeys.enteredMatch && newValue === pending?.match.match_id) removePrompt()
  })
  whenParsed(async () => {
    // Asking for a visitor, whose search outlived the session, would send them to the sign-in.
    if (!storedToken() || !readIntent() || !window.ApiUtils) return
    if (playedMatch()) return presence.stop()
    if ((await enter()) === 'failed') tell('lu:quick-match-stopped')
  })
}
