/*
 * Turns a shot at a point of the sky into points, streak, sounds and marks on the hunt. The shot
 * may first collect a powerup; then it strikes the whole flock as a scatter shot, or one bird in
 * reach. Both ways lead to hitDuck, which chooses between a penalty, a wound and a fall. Without a
 * first player the points are dropped.
 */
import { type Duck, isTarget } from './flock.ts'
import { type Hunt, multiplier } from './hunt.ts'
import { addPopup, spawnFeathers } from './marks.ts'
import { collectPowerup, spawnPowerup } from './powerups.ts'
import {
  DUCK_TYPES,
  FLUTTER_SECS,
  FORMATION_BONUS,
  HAWK_HP,
  HIT_FORGIVENESS,
  NEAR_MISS_EXTRA,
  POWERUP_DROP_CHANCE,
  SHAKE_SECS,
  SHOT_COOLDOWN_MS,
  STARTLE_RADIUS,
} from './tables.ts'

const RED = '#ef4444'
const GOLD = '#fde047'
const BROWN = '#5c3a1e'

const shake = (hunt: Hunt, seconds: number) => {
  // The longer shake wins: a golden bird's 0.3 seconds can't cut short a hawk's 0.45.
  hunt.shakeT = Math.max(hunt.shakeT, seconds)
}

function drop(duck: Duck) {
  duck.state = 'fall'
  duck.vy = -90
  duck.vx *= 0.25
}

function hitLovebird(hunt: Hunt, duck: Duck) {
  const [host] = hunt.players
  drop(duck)
  hunt.streak = 0
  // The score stops at zero: with -200 points, 500 becomes 300, but 150 becomes 0.
  if (host) host.score = Math.max(0, host.score + DUCK_TYPES.lovebird.pts)
  shake(hunt, 0.75 * SHAKE_SECS)
  hunt.happens.heard?.('penalty')
  spawnFeathers(hunt, duck.x, duck.y, '#f9a8d4', 14)
  addPopup(hunt, duck.x, duck.y, String(DUCK_TYPES.lovebird.pts), '#f87171')
}

function wound(hunt: Hunt, duck: Duck) {
  // Only for birds with more than one hp: 3 shows HIT 2/3, then HIT 1/3, and the next hit downs
  // it.
  duck.hp--
  duck.flashT = 0.18
  duck.vx *= 0.85
  hunt.happens.heard?.('hawkHit')
  spawnFeathers(hunt, duck.x, duck.y, BROWN, 4)
  addPopup(hunt, duck.x, duck.y - 1.5 * duck.size, `HIT ${duck.hp}/${HAWK_HP}`, RED)
}

/** How a downed bird sounds, shakes the sky, and what it sheds. */
const FALLS = {
  hawk: { sound: 'hawkDown', shakes: 1.5, feathers: BROWN, count: 18 },
  golden: { sound: 'golden', shakes: 1, feathers: GOLD, count: 10 },
  other: { sound: 'hit', shakes: 0, feathers: '#e7d3b1', count: 10 },
} as const

/** A shot has met a flying bird. */
function hitDuck(hunt: Hunt, duck: Duck) {
  if (duck.type === 'lovebird') return hitLovebird(hunt, duck)
  if (duck.hp > 1) return wound(hunt, duck)
  const { happens, goldenHourT, frenzyT } = hunt
  const [host] = hunt.players
  const { type, x, y, formation } = duck
  drop(duck)
  hunt.streak++
  const times = multiplier(hunt)
  // Golden hour and frenzy multiply each other: with both, a teal of 150 at a streak multiplier of
  // 2 brings 1800.
  const bonus = (goldenHourT > 0 ? 2 : 1) * (frenzyT > 0 ? 3 : 1)
  const gained = DUCK_TYPES[type].pts * times * bonus
  if (host) host.score += gained

  const { sound, shakes, feathers, count } = FALLS[type === 'hawk' || type === 'golden' ? type : 'other']
  happens.heard?.(sound)
  if (shakes) shake(hunt, shakes * SHAKE_SECS)
  spawnFeathers(hunt, x, y, feathers, count)
  happens.heard?.('fall')
  if (times > 1 && hunt.streak % 3 === 0) happens.heard?.('combo')
  const isSpecial = type === 'golden' || type === 'hawk' || bonus > 1
  addPopup(hunt, x, y, `+${gained}${times > 1 ? ` ×${times}` : ''}`, isSpecial ? GOLD : '#ffffff')
  happens.downed?.(duck)

  // The count goes up only while the formation is unbroken, and its last bird brings the bonus.
  // Golden hour and frenzy raise it, the streak doesn't.
  if (formation && !formation.broken && ++formation.downed === formation.total) {
    const extra = FORMATION_BONUS * bonus
    if (host) host.score += extra
    happens.heard?.('formation')
    shake(hunt, SHAKE_SECS)
    addPopup(hunt, x, y - 30, `FORMATION +${extra}`, '#4ade80')
    happens.downedAll?.(formation)
  }
  if (hunt.random() < POWERUP_DROP_CHANCE) spawnPowerup(hunt, x, y)
}

function scatter(hunt: Hunt, x: number, y: number) {
  hunt.scatterShots--
  hunt.happens.heard?.('scatter')
  hunt.rings.push({ x, y, t: 0, life: 0.5, color: '#f97316' })
  // Lovebirds are spared and distance doesn't matter; a bird with several hp loses only one.
  const targets = hunt.ducks.filter(duck => isTarget(duck) && duck.type !== 'lovebird')
  for (const duck of targets) hitDuck(hunt, duck)
  if (!targets.length) hunt.streak = 0
  hunt.happens.shot?.(x, y, targets.length > 0, true)
}

/** A shot at a point of the sky; `now` in milliseconds. */
export function shoot(hunt: Hunt, x: number, y: number, now: number) {
  // A shot that comes too early leaves lastShotAt alone: after one at 1000 ms, 1129 is ignored and
  // 1130 counts.
  if (!hunt.running || now - hunt.lastShotAt < SHOT_COOLDOWN_MS) return
  hunt.lastShotAt = now
  collectPowerup(hunt, x, y)
  if (hunt.scatterShots > 0) return scatter(hunt, x, y)

  const { happens } = hunt
  happens.heard?.('shot')
  const flying = hunt.ducks
    .filter(isTarget)
    .map(duck => ({
      duck,
      away: Math.hypot(duck.x - x, duck.y - y),
      reach: 1.7 * duck.size + HIT_FORGIVENESS,
    }))
    .sort((a, b) => a.away - b.away)
  // The nearest bird whose own reach covers the point: size 15 reaches 39.5 pixels and size 28
  // reaches 61.6, so a large bird at 60 is hit past a small one at 45.
  const hit = flying.find(({ away, reach }) => away < reach)
  const ring = { x, y, t: 0, life: 0.32, color: '#ffffff' }
  if (hit) {
    hunt.rings.push(ring)
    hitDuck(hunt, hit.duck)
    return happens.shot?.(x, y, true, true)
  }

  hunt.streak = 0
  const startled = flying.filter(({ away }) => away < STARTLE_RADIUS)
  for (const { duck } of startled) duck.flutter = FLUTTER_SECS
  const [nearest] = flying
  // An empty sky has no nearest bird. Size 15 is nearly hit from 39.5 up to 73.5 pixels away.
  const isNear = nearest && nearest.away < nearest.reach + NEAR_MISS_EXTRA
  const dirA = isNear ? Math.atan2(nearest.duck.y - y, nearest.duck.x - x) : undefined
  hunt.rings.push(isNear ? { ...ring, color: '#fbbf24', dirA } : ring)
  if (startled.length) happens.heard?.('squawk')
  happens.shot?.(x, y, false, false)
}
