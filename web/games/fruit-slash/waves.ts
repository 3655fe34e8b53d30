/*
 * Fills waves and times their launches. `spawnWave` queues them in `run.launches`; `launchDue`
 * counts their delays down and passes the due ones to `launchOne`, which adds flyers to
 * `run.fruits`. Chance comes from dice keyed by wave and launch, so the order of draws counts.
 */
import { difficulty, fruitScale, gravity, type Launch, type Run } from './run.ts'
import { BOMB_R, FRUIT_TYPES, type Fruit, GOLDEN, POWERUP_R, POWERUP_TYPES } from './tables.ts'

/** Seconds between two launches of a wave. */
const APART = 0.11

export function pickFruitType(random: () => number): Fruit {
  // Weights come off the roll until nothing is left: with weights 30 and 25, a roll of 40 falls to
  // 10, then -15, and picks the second type.
  let roll = 100 * random()
  for (const type of FRUIT_TYPES) {
    roll -= type.weight
    if (roll <= 0) return type
  }
  return FRUIT_TYPES[0]!
}

/** Throws something up from below the window; it drifts towards the middle. */
export function launchOne(run: Run, { isBomb, golden, powerType, random }: Omit<Launch, 'after'>) {
  const { width, height } = run
  const special = isBomb || !!powerType
  const type = special ? undefined : golden ? GOLDEN : pickFruitType(random)
  const r = (type?.r ?? (isBomb ? BOMB_R : POWERUP_R)) * fruitScale(run)
  const x = width * (0.14 + 0.72 * random())
  const peak = height * (0.5 + 0.32 * random())
  // At x = 0.14 of the width the pull inwards is 32 to 94, more than the 30 that chance can take
  // away.
  const drift = ((width / 2 - x) / width) * (90 + 170 * random()) + (random() - 0.5) * 60
  run.fruits.push({
    type,
    golden,
    isBomb,
    powerType,
    x,
    y: height + 1.2 * r,
    vx: drift * (1 + 0.4 * difficulty(run)),
    vy: -Math.sqrt(2 * gravity(run) * peak),
    r,
    rot: 2 * Math.PI * random(),
    vr: (random() - 0.5) * 5,
    dead: false,
  })
}

export function spawnWave(run: Run) {
  const d = difficulty(run)
  const wave = run.waves++
  const random = run.dice(wave)
  const inFrenzy = run.powerFrenzy > 0
  // One or two launches at d = 0, one to five at d = 1, before the frenzy's extra two.
  const size = 1 + Math.floor(random() * (1.6 + 2.6 * d)) + (inFrenzy ? 2 : 0)
  run.spawnTimer = (1.45 - 0.75 * d) * (0.85 + 0.4 * random())

  let bombs = inFrenzy ? 0 : d > 0.5 ? 2 : 1
  for (let n = 0; n < size; n++) {
    // Each launch has dice of its own: what a power-up adds or leaves out changes none of the others.
    const dice = run.dice(wave, n)
    // Roll first, then ask for conditions: each launch uses four draws here whatever comes out,
    // and `launchOne` goes on from the fifth.
    const isBomb = dice() < 0.05 + 0.2 * d && bombs > 0
    if (isBomb) bombs--
    const isPower = dice() < 0.03 && !isBomb
    const power = POWERUP_TYPES[Math.floor(POWERUP_TYPES.length * dice())]
    const golden = dice() < 0.045 && !isBomb && !isPower
    run.launches.push({
      after: n * APART,
      isBomb,
      golden,
      powerType: isPower ? power : undefined,
      random: dice,
    })
  }
}

/** Throws up what is due by now. */
export function launchDue(run: Run, dt: number) {
  for (const launch of run.launches) launch.after -= dt
  const due = run.launches.filter(({ after }) => after <= 0)
  run.launches = run.launches.filter(launch => !due.includes(launch))
  for (const launch of due) launchOne(run, launch)
}
