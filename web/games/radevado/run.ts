import { type Bird, collides, flap, fly, GONE_Y, type Medal, medalFor, newBird, STEP } from './bird.ts'
import { type Bot, lineUp, think } from './bot.ts'
import { type Course, layCourse } from './course.ts'
import { endSilent, type Ghost, type Ghosts, guess } from './rivals.ts'

type Phase = 'lobby' | 'countdown' | 'playing' | 'spectate' | 'over'

/** What happens in a run, for sounds, pulses, pictures and rivals. */
interface Happenings {
  flapped: () => void
  passed: () => void
  medal: (medal: Medal) => void
  died: () => void
  botOut: (bot: Bot) => void
  ghostOut: (ghost: Ghost) => void
  /** Nobody flies any more; the results follow after so many milliseconds. */
  over: (resultsAfterMs: number) => void
}

export interface Run {
  phase: Phase
  course: Course
  bird: Bird
  bots: Bot[]
  ghosts: Ghosts
  /** The best one so far. */
  medal: Medal | undefined
  /** Milliseconds; it stands still while the page sleeps, so that no bot misses its flap. */
  clock: number
  readonly happens: Partial<Happenings>
}

export const makeRun = (happens: Partial<Happenings> = {}): Run => ({
  phase: 'lobby',
  course: [],
  bird: newBird(),
  bots: [],
  ghosts: new Map(),
  medal: undefined,
  clock: 0,
  happens,
})

/** A new course with everybody at its start. */
export function layRun(run: Run, seed: string, bots: number) {
  const fresh = { bird: newBird(), medal: undefined, course: layCourse(seed), bots: lineUp(bots, seed) }
  Object.assign(run, fresh)
}

export function flapOwn(run: Run) {
  if (run.phase !== 'playing' || !run.bird.alive) return
  flap(run.bird, run.clock)
  run.happens.flapped?.()
}

const anyAlive = ({ bots, ghosts }: Run) => [...bots, ...ghosts.values()].some(({ alive }) => alive)

function finish(run: Run, resultsAfterMs: number) {
  run.phase = 'over'
  run.happens.over?.(resultsAfterMs)
}

/** Who is out watches until nobody flies any more. */
function settle(run: Run) {
  if (run.phase === 'spectate' && !anyAlive(run)) finish(run, 500)
}

/** For a rival's end, however it became known. */
export const ghostOut = (run: Run) => (ghost: Ghost) => {
  run.happens.ghostOut?.(ghost)
  settle(run)
}

/** The player's flight ends where it is; a crash tells of itself first. */
export function land(run: Run) {
  if (!run.bird.alive || run.phase !== 'playing') return
  run.bird.alive = false
  if (anyAlive(run)) run.phase = 'spectate'
  else finish(run, 700)
}

function pass(run: Run) {
  run.happens.passed?.()
  const medal = medalFor(run.bird.score)
  if (!medal || medal === run.medal) return
  run.medal = medal
  run.happens.medal?.(medal)
}

function stepBot(run: Run, bot: Bot) {
  think(bot, run.course, run.clock)
  if (!bot.alive && bot.y >= GONE_Y) return
  fly(bot, STEP)
  if (!bot.alive || !collides(run.course, bot)) return
  bot.alive = false
  run.happens.botOut?.(bot)
  settle(run)
}

/** One sixtieth of a second for everybody who flies or falls here. */
export function stepRun(run: Run) {
  if (run.phase === 'lobby' || run.phase === 'countdown') return
  run.clock += STEP * 1000
  const { bird } = run
  if (bird.alive || bird.y < GONE_Y) fly(bird, STEP, () => pass(run))
  if (bird.alive && collides(run.course, bird)) {
    run.happens.died?.()
    land(run)
  }
  for (const bot of run.bots) stepBot(run, bot)
}

/** Once a frame. */
export function watchRivals(run: Run, ms: number) {
  if (run.phase === 'playing' || run.phase === 'spectate') endSilent(run.ghosts, ms, ghostOut(run))
}

/** Where the screen is: at the player's bird, after its end at whoever is ahead. */
export function camera({ bird, bots, ghosts }: Run, now: number): number {
  if (bird.alive) return bird.d
  const others = [...bots, ...ghosts.values()].filter(({ alive }) => alive)
  return Math.max(bird.d, ...others.map(other => ('lastAt' in other ? guess(other, now).d : other.d)))
}

export interface Standing {
  name: string
  tint: string
  score: number
  alive: boolean
}

/** The best first; equal ones in this order: the player, rivals, bots. */
export const standings = ({ bird, bots, ghosts }: Run): Standing[] =>
  [{ ...bird, name: 'YOU', tint: '#ffd966' }, ...ghosts.values(), ...bots].sort((a, b) => b.score - a.score)
