import type { GameId } from '#core/records/games.ts'
import type { Person, World } from '../world.ts'
import { type Match, opponentIn } from './matches.ts'
import { earsOf, finish, join, leave, type Passed, pass } from './relay.ts'
import { type Run, scripts } from './scripts.ts'

const TICK_MS = 125
const PING_MS = 2000
/** Countdown of the games before play. */
const COUNTDOWN_MS = 3000

export interface Plan {
  /** Length of the run in seconds; without one the opponent plays on until the other side has finished. */
  seconds?: number
  /** Its last score. */
  score?: number
  /** Leaves in the middle of the run, after so many seconds. */
  leaves_after?: number
}

/** A player without a phone: joins the match, gets ready, plays along and finishes. */
export function playAlong(world: World, match: Match, as: Person, plan: Plan) {
  const connection = `scripted ${as.user_id}`
  const script = scripts[match.game as GameId] ?? {}
  const match_id = match.id
  let started = 0
  let over = false
  let score = 0

  const say = (event: Passed, payload: object) => pass(world, as, event, { match_id, ...payload })
  const run: Run = {
    seconds: 0,
    say: (action, payload = null) => say('match_input', { action, payload }),
    score(next, meta = null) {
      score = next
      say('match_score', { score, meta })
    },
    me: as,
    other: opponentIn(match, as),
  }

  function end() {
    if (over) return
    over = true
    const final = plan.score ?? score
    say('match_finish', { final_score: final, meta: null })
    finish(world, as, match_id, final)
  }
  function tick() {
    if (over) return
    run.seconds = (world.now() - started) / 1000
    if (plan.leaves_after !== undefined && run.seconds >= plan.leaves_after) {
      over = true
      earsOf(world).delete(as)
      return leave(world, as, match_id, connection, false)
    }
    if (plan.seconds !== undefined && run.seconds >= plan.seconds) return end()
    if (script.play) script.play(run)
    else if (Math.floor(run.seconds) > score) run.score(Math.floor(run.seconds))
    world.after(TICK_MS, tick)
  }
  function start() {
    if (started) return
    started = world.now() + COUNTDOWN_MS
    world.after(COUNTDOWN_MS, tick)
  }
  function ping() {
    if (earsOf(world).get(as) !== hear) return
    say('match_ping', {})
    world.after(PING_MS, ping)
  }
  function hear(event: string, payload: Record<string, unknown>) {
    if (payload.match_id !== match_id) return
    if (event === 'match_peer_joined') {
      run.say('ready_up', {})
      if (script.startsOnJoin) start()
    }
    if (event === 'match_input') {
      if (payload.action === 'ready_up') run.say('ready_up', {})
      // Ready, or in play already.
      start()
      script.hear?.(run, String(payload.action), payload.payload)
    }
    if (event === 'match_score') start()
    if (event === 'match_finish' && plan.seconds === undefined) end()
    if (event === 'match_ended') earsOf(world).delete(as)
  }

  earsOf(world).set(as, hear)
  join(world, as, match_id, connection)
  ping()
}
