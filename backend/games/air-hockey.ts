import type { Run } from './scripts.ts'

/** Frames of 1/60 s between two ticks. */
const FRAMES = 7.5
const MATCH_SECONDS = 90

interface Table {
  puck: { x: number; y: number; vx: number; vy: number }
  /** On the other side of this table, like everything else that they send. */
  guest: { x: number; y: number }
  goals: { h: number; r: number }
  waitsUntil: number
}
const tables = new WeakMap<Run, Table>()
const served = (down: boolean) => ({ x: 300, y: 450, vx: 1, vy: down ? 5 : -5 })
function tableOf(run: Run): Table {
  const table = tables.get(run) ?? {
    puck: served(false),
    guest: { x: 300, y: 120 },
    goals: { h: 0, r: 0 },
    waitsUntil: 1,
  }
  tables.set(run, table)
  return table
}

/** The lower id has the puck: then this opponent moves it, roughly, for the page that plays against it. */
export function playHockey(run: Run) {
  const own = { x: 300 + 200 * Math.sin(run.seconds * 2), y: 780 }
  run.say('ah_paddle', own)
  if (run.me.user_id > run.other.user_id) return
  const table = tableOf(run)
  const { puck, guest, goals } = table
  const paused = run.seconds < table.waitsUntil
  if (!paused) {
    puck.x += puck.vx * FRAMES
    puck.y += puck.vy * FRAMES
    if (puck.x < 20 || puck.x > 580) puck.vx *= -1
    puck.x = Math.min(580, Math.max(20, puck.x))
    for (const paddle of [guest, own]) {
      const isMet = Math.hypot(puck.x - paddle.x, puck.y - paddle.y) < 80
      const away = paddle === guest ? 1 : -1
      if (isMet && puck.vy * away <= 0) Object.assign(puck, { vx: (puck.x - paddle.x) / 10, vy: 9 * away })
    }
    if (puck.y < 20 || puck.y > 880) {
      const isOwn = puck.y < 20
      if (puck.x > 200 && puck.x < 400) {
        goals[isOwn ? 'h' : 'r']++
        Object.assign(puck, served(!isOwn))
        table.waitsUntil = run.seconds + 0.7
      } else {
        puck.vy *= -1
        puck.y = isOwn ? 20 : 880
      }
    }
  }
  run.say('ah_puck', { ...puck, paused: run.seconds < table.waitsUntil, t: MATCH_SECONDS - run.seconds })
  run.say('ah_score', goals)
  run.score(goals.h)
}

export function hearHockey(run: Run, action: string, payload: unknown) {
  const { x, y, r } = Object(payload) as Record<string, number>
  if (action === 'ah_paddle') tableOf(run).guest = { x: Number(x), y: 900 - Number(y) }
  // A guest's goals are counted by the host.
  if (action === 'ah_score') run.score(Number(r))
}
