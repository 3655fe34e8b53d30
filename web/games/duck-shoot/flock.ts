import { clamp, ease } from '../kit/numbers.ts'
import { between, type Hunt, side } from './hunt.ts'
import { shedSparkle } from './marks.ts'
import { DUCK_TYPES, type DuckType, FORMATION_SIZE, HAWK_HP, WIND_FORCE } from './tables.ts'

/** A V of mallards; whoever downs all of it before one gets away is rewarded. */
export interface Formation {
  total: number
  downed: number
  broken: boolean
}

export interface Duck {
  type: DuckType
  /** 1 flies to the right. */
  dir: 1 | -1
  size: number
  /** Belongs to the backdrop and can't be shot. */
  ambient: boolean
  x: number
  y: number
  /** The height that its waves swing around. */
  baseY: number
  vx: number
  vy: number
  /** Where it is in its wave, and how fast it goes through it: radians, and radians a second. */
  bobPhase: number
  bobSpeed: number
  flapPhase: number
  state: 'fly' | 'fall'
  /** While falling. */
  rot: number
  /** While flying. */
  tilt: number
  /** Seconds of fright left. */
  flutter: number
  /** Hits that it still takes. */
  hp: number
  /** Seconds of the white flash left. */
  flashT: number
  formation?: Formation
}

export const isTarget = ({ state, ambient }: Duck) => state === 'fly' && !ambient

const GOLDEN_BOB = 5
const SLOWED = 0.4
const GRAVITY = 900
/** Share of the height that no startled bird climbs above. */
const HIGHEST = 0.08

/** One kind by weight. */
function pickType({ random }: Pick<Hunt, 'random'>): DuckType {
  let roll = 100 * random()
  for (const type of Object.keys(DUCK_TYPES) as DuckType[]) {
    roll -= DUCK_TYPES[type].weight
    if (roll <= 0) return type
  }
  return 'mallard'
}

export function spawnDuck(hunt: Hunt, ambient = false, kind?: DuckType): Duck {
  const { width, random } = hunt
  const type = kind ?? (ambient ? (random() < 0.8 ? 'mallard' : 'teal') : pickType(hunt))
  const { speed, size } = DUCK_TYPES[type]
  const dir = side(hunt)
  const own = size * between(hunt, 0.92, 1.08)
  const baseY = between(hunt, Math.max(0.12 * hunt.height, hunt.top + own), 0.62 * hunt.height)
  const duck: Duck = {
    type,
    dir,
    size: own,
    ambient,
    x: dir > 0 ? -3 * own : width + 3 * own,
    y: baseY,
    baseY,
    vx: dir * between(hunt, ...speed),
    vy: 0,
    bobPhase: between(hunt, 0, 2 * Math.PI),
    bobSpeed: between(hunt, 2, 4),
    flapPhase: between(hunt, 0, 2 * Math.PI),
    state: 'fly',
    rot: 0,
    tilt: 0,
    flutter: 0,
    hp: type === 'hawk' ? HAWK_HP : 1,
    flashT: 0,
  }
  hunt.ducks.push(duck)
  return duck
}

/** Pixels between two ranks of a V. */
const BEHIND = 46
const ASIDE = 22

export function spawnFormation(hunt: Hunt): Formation {
  hunt.lastFormationAt = hunt.worldT
  const formation: Formation = { total: FORMATION_SIZE, downed: 0, broken: false }
  const dir = side(hunt)
  const speed = between(hunt, 135, 155)
  const ranks = Math.ceil((FORMATION_SIZE - 1) / 2)
  const leaderY = Math.max(hunt.height * between(hunt, 0.14, 0.39), hunt.top + ranks * ASIDE)
  for (let n = 0; n < FORMATION_SIZE; n++) {
    const duck = spawnDuck(hunt, false, 'mallard')
    const rank = Math.ceil(n / 2)
    const entry = dir > 0 ? -3 * duck.size : hunt.width + 3 * duck.size
    const baseY = leaderY + (n % 2 ? -1 : 1) * ASIDE * rank
    // In one rhythm: the V waves as one body.
    const together = { bobPhase: 0, bobSpeed: 1.6 }
    Object.assign(duck, together, { dir, formation, baseY, vx: speed * dir, x: entry - dir * BEHIND * rank })
  }
  return formation
}

function fly(hunt: Hunt, duck: Duck, dt: number) {
  const { height, slowmoT, windT, windDir } = hunt
  const startled = duck.flutter > 0
  if (startled) {
    duck.flutter -= dt
    duck.baseY = Math.min(duck.baseY, Math.max(HIGHEST * height, duck.baseY - 26 * dt))
  }
  duck.flashT = Math.max(0, duck.flashT - dt)
  const slow = slowmoT > 0 ? SLOWED : 1
  const wind = windT > 0 ? windDir * WIND_FORCE * dt : 0
  duck.x += duck.vx * dt * (startled ? 1.7 : 1) * slow + wind

  // Its place in the wave is kept, not calculated from the clock: slow motion would make it jump.
  const pace = (duck.type === 'golden' ? GOLDEN_BOB : duck.bobSpeed) * slow
  const { bob } = DUCK_TYPES[duck.type]
  duck.bobPhase += pace * dt
  duck.y = duck.baseY + Math.sin(duck.bobPhase) * bob
  const bank = clamp((Math.cos(duck.bobPhase) * bob * pace) / 260, -0.45, 0.45)
  duck.tilt = ease(duck.tilt, bank, 12 * dt)
  duck.flapPhase += dt * (8 + Math.abs(duck.vx) / 30) * (startled ? 2.2 : 1) * slow
  if (duck.type === 'golden' && hunt.random() < 28 * dt) shedSparkle(hunt, duck)
}

/** Moves a bird; tells whether it is still there. */
function move(hunt: Hunt, duck: Duck, dt: number): boolean {
  if (duck.state === 'fly') {
    fly(hunt, duck, dt)
    const gone = duck.dir > 0 ? duck.x > hunt.width + 4 * duck.size : duck.x < -4 * duck.size
    if (gone && duck.formation) duck.formation.broken = true
    return !gone
  }
  duck.vy += GRAVITY * dt
  duck.y += duck.vy * dt
  duck.x += duck.vx * dt
  duck.rot += 6 * duck.dir * dt
  if (duck.y <= hunt.height + 4 * duck.size) return true
  hunt.happens.landed?.(duck.x)
  return false
}

export function moveFlock(hunt: Hunt, dt: number) {
  hunt.ducks = hunt.ducks.filter(duck => move(hunt, duck, dt))
}
