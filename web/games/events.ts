import { fetchMatchResult } from '#core/games/api.ts'
import { opensHere } from '#core/games/own-challenges.ts'
import type { Listeners } from '#core/globals/realtime.ts'
import { afterPlay } from '#core/page/playing.ts'
import type { MatchReady, MatchResult } from '#core/records/games.ts'
import { awaitedResults, resultIsKnown } from './awaited-results.ts'
import { enterMatch, gameLabel, matchAddress } from './game-page.ts'

/** Milliseconds that a notice stays readable before the page changes. */
const READ_MATCH = 800
/** A result is told once, to somebody who has turned to other things. */
const READ_RESULT = 6000

type Detail<Name extends keyof WindowEventMap> = WindowEventMap[Name] extends CustomEvent<infer D> ? D : never
/** Window events are heard at once: whoever listens has answered when this returns. */
const tell = <Name extends keyof WindowEventMap>(name: Name, detail: Detail<Name>) =>
  window.dispatchEvent(new CustomEvent(name, { detail }))
const notice = (text: string) => afterPlay(() => window.ToastUtils?.showOnce(text, 'info'))

/** The one place that tells the rest of the window, in the app too. */
export default {
  game_invite(invite) {
    tell('games:invite', invite)
    // The app may be set to move the phone instead.
    if (!window.__LU_MOBILE_SPA__) window.SoundUtils?.playGameInvite()
    const game = invite?.game_label || invite?.game || 'a game'
    notice(`🎮 ${invite?.from || 'Someone'} invited you to play ${game}!`)
  },
  game_invite_cancelled: invite => tell('games:invite-cancelled', invite),
  game_nudge(nudge) {
    tell('games:nudge', nudge)
    const game = nudge?.game_label || 'a game'
    notice(`🎮 ${nudge?.from || 'Someone'} nudged you: "${game}" challenge is waiting!`)
  },
  game_invite_declined(invite) {
    tell('games:invite-declined', invite)
    notice(`🎮 ${invite?.declined_by || 'Someone'} declined your game challenge.`)
  },

  game_lobby_update: lobby => tell('lu:game-lobby-update', lobby),
  match_declined: match => tell('lu:game-match-declined', match),
  match_ended: tellResults,
  // Nobody hears of an end that comes while the phone is locked.
  connect: tellResults,
  match_ready(match) {
    if (!match?.match_id || !match.game) return
    tell('lu:game-match-ready', match)
    if (!window.__LU_MOBILE_SPA__ && window.__LU_QM_HANDLED_MATCH__ !== match.match_id) void openMatch(match)
  },
} satisfies Listeners

async function openMatch(match: MatchReady) {
  if (!matchAddress(match)) return console.warn('[GlobalSocket] match_ready: unknown game id', match.game)
  if (!(await opensHere(match))) return
  afterPlay(() => {
    window.ToastUtils?.showOnce(`Match found! Playing ${gameLabel(match.game)}`, 'success')
    // The visible tab first: only one enters.
    setTimeout(() => enterMatch(match), document.hidden ? 2 * READ_MATCH : READ_MATCH)
  })
}

const outcomes: Partial<Record<MatchResult['outcome'], string>> = {
  win: 'You won against',
  loss: 'You lost to',
  tie: 'You tied with',
}

/** Whoever has finished may leave before the other one has, and still wants to know. Before that, the game tells it. */
function tellResults() {
  for (const match of awaitedResults()) if (!location.href.includes(`match=${match}`)) void tellResult(match)
}

async function tellResult(match: string) {
  const result = await fetchMatchResult(match).catch(error => {
    if (error.status === 404) resultIsKnown(match)
  })
  // Another window may have been quicker.
  if (!result || result.outcome === 'pending' || !awaitedResults().includes(match)) return
  resultIsKnown(match)
  const how = outcomes[result.outcome]
  if (!how) return
  const { your_score: own, opponent_score: theirs, opponent, game_label } = result
  const scores = own == null || theirs == null ? '' : `, ${own} to ${theirs}`
  const text = `🎮 ${game_label}: ${how} ${opponent?.nick_name || 'your opponent'}${scores}`
  afterPlay(() => window.ToastUtils?.showOnce(text, 'info', READ_RESULT))
}
