import { flushCombo } from './cuts.ts'
import { addPopup, ageMarks, shedSpark } from './marks.ts'
import { endGame, type Flyer, gravity, type Run } from './run.ts'
import { launchDue, spawnWave } from './waves.ts'

/** Seconds of one step: the same on every display. */
export const STEP = 1 / 120
/** Milliseconds that a point of the blade is seen. */
export const TRAIL_MS = 130
const FREEZE_PACE = 0.45
const ENDING_PACE = 0.3
const FRENZY_PACE = 3

const down = (value: number, by: number) => Math.max(0, value - by)

function missFruit(run: Run, { x }: Flyer) {
  // A second one in the same moment can't take a life that isn't there.
  if (run.mode !== 'classic' || run.phase !== 'playing') return
  run.lives--
  run.happens.heard?.('miss')
  const look = { vy: -35, life: 0.9, color: '#ef4444', size: 18, glow: false }
  addPopup(run, x, run.height - 60, { text: 'MISS', ...look })
  run.happens.missed?.()
  if (!run.lives) endGame(run, 'miss')
}

function play(run: Run, dt: number) {
  run.elapsed += dt
  for (const clock of ['powerFreeze', 'powerFrenzy', 'powerX2', 'comboMultTimer'] as const)
    run[clock] = down(run[clock], dt)
  if (!run.comboMultTimer) run.comboMult = 1
  if (run.mode === 'rush') {
    run.timeLeft = down(run.timeLeft, dt)
    if (!run.timeLeft) return endGame(run, 'time')
  }
  run.spawnTimer -= run.powerFrenzy ? FRENZY_PACE * dt : dt
  if (run.spawnTimer <= 0) spawnWave(run)
  launchDue(run, dt)
  if (!run.comboTimer) return
  run.comboTimer = down(run.comboTimer, dt)
  if (!run.comboTimer) flushCombo(run)
}

function fly(run: Run, dt: number) {
  const slow = (run.powerFreeze ? FREEZE_PACE : 1) * (run.phase === 'ending' ? ENDING_PACE : 1)
  const pace = slow * dt
  const g = gravity(run)
  for (const flyer of run.fruits) {
    flyer.vy += g * pace
    flyer.x += flyer.vx * pace
    flyer.y += flyer.vy * pace
    flyer.rot += flyer.vr * pace
    // As often as one a frame at half of sixty frames a second.
    if (flyer.isBomb && run.random() < 30 * dt) shedSpark(run, flyer)
    if (flyer.vy < 0 || flyer.y < run.height + 2.2 * flyer.r) continue
    flyer.dead = true
    if (flyer.type) missFruit(run, flyer)
  }
  run.fruits = run.fruits.filter(({ dead }) => !dead)
}

function finish(run: Run) {
  run.phase = 'over'
  flushCombo(run)
  Object.assign(run, { comboMult: 1, comboMultTimer: 0 })
  run.happens.over?.()
}

/** Ends a run that nobody sees, or that has no opponent any more, at once. */
export function runOut(run: Run) {
  if (run.phase === 'countdown') run.phase = 'playing'
  endGame(run, 'time')
  if (run.phase === 'ending') finish(run)
}

/** Moves everything on by `dt` seconds. `now` is the page's clock, by which the blade fades. */
export function update(run: Run, dt: number, now: number) {
  run.shake = down(run.shake, 60 * dt)
  run.flash = down(run.flash, 2.2 * dt)
  if (run.phase === 'ending') {
    run.endTimer -= dt
    if (run.endTimer <= 0) finish(run)
  }
  if (run.phase === 'playing') play(run, dt)
  fly(run, dt)
  ageMarks(run, dt)
  if (run.trail.length && now - run.trail[0]!.t > TRAIL_MS)
    run.trail = run.trail.filter(({ t }) => now - t <= TRAIL_MS)
}
