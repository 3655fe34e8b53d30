/*
 * Plays a computer turn: `botPlay` may drive first, then picks a weapon, searches for the best
 * shot by computing trial flights, and spoils it with random errors according to the difficulty.
 * Nothing is fired; angle, power and weapon are left on the tank. The caller keeps the `BotMemory`
 * and passes it in again, so that corrections add up from shot to shot.
 */
import { clamp } from '../kit/numbers.ts'
import { type Battle, type Key, otherOf } from './battle.ts'
import { computeFlight } from './flight.ts'
import {
  ammoOf,
  driveTank,
  MAX_ANGLE,
  MAX_POWER,
  MIN_ANGLE,
  MIN_POWER,
  shotStart,
  type Tank,
} from './tank.ts'
import { topOfColumn } from './terrain.ts'
import { gravityFactor, type WeaponId } from './weapons.ts'

interface Skill {
  label: string
  /** Full width of its errors, in radians and in power. */
  noise: number
  powNoise: number
  /** It learns from where its last shot went. */
  walkIn: boolean
  useSpecials: boolean
  reposition: boolean
}
export const DIFFICULTY = {
  easy: { label: 'EASY', noise: 0.16, powNoise: 4, walkIn: false, useSpecials: false, reposition: false },
  normal: {
    label: 'NORMAL',
    noise: 0.075,
    powNoise: 2.2,
    walkIn: true,
    useSpecials: true,
    reposition: false,
  },
  hard: { label: 'HARD', noise: 0.028, powNoise: 1, walkIn: true, useSpecials: true, reposition: true },
} satisfies Record<string, Skill>
export type Difficulty = keyof typeof DIFFICULTY

/** What it adds to its aim. */
export interface BotMemory {
  powAdj: number
  angAdj: number
}

const degrees = (angle: number) => (angle * Math.PI) / 180

function chooseWeapon(bot: Tank, player: Tank, random: () => number): WeaponId {
  // The odds of each special count only after the earlier ones fell through: with all in stock and
  // a player above 60 hp, the roller comes up in 0.7 × 0.25, or 17.5% of choices.
  if (player.hp <= 60 && bot.ammo.bigbomb && random() < 0.5) return 'bigbomb'
  if (bot.ammo.cluster && random() < 0.3) return 'cluster'
  if (bot.ammo.roller && random() < 0.25) return 'roller'
  return 'shell'
}

function takeHigherGround({ terrain, tanks }: Battle, key: Key, random: () => number) {
  const bot = tanks[key]
  // A smaller y is higher up.
  const isLeftHigher = topOfColumn(terrain, bot.x - 30) < topOfColumn(terrain, bot.x + 30)
  const ticks = 8 + Math.floor(14 * random())
  for (let n = 0; n < ticks; n++)
    if (!driveTank(terrain, bot, tanks[otherOf(key)], isLeftHigher ? -1 : 1)) return
}

/** Drives, chooses and aims; whoever lets it play fires the shot. The lobby's left tank is played by one, too. */
export function botPlay(
  battle: Battle,
  key: Key,
  difficulty: Difficulty,
  memory: BotMemory,
  random = Math.random,
) {
  const skill: Skill = DIFFICULTY[difficulty]
  const [bot, player] = [battle.tanks[key], battle.tanks[otherOf(key)]]
  if (skill.reposition && bot.fuel > 20 && random() < 0.6) takeHigherGround(battle, key, random)
  const weapon = skill.useSpecials ? chooseWeapon(bot, player, random) : 'shell'
  const air = { wind: battle.wind, gravity: gravityFactor(weapon), ignored: key }
  const fly = (angle: number, power: number) => computeFlight(battle, shotStart(bot, angle, power), air)

  // Towards the other side, whichever that is.
  const towards = (angle: number) => (bot.side === 'right' ? angle : Math.PI - angle)
  // Stays as it is if no trial flight hits anything: 135° for the right tank, 45° for the left.
  let [angle, power, nearest] = [towards(0.75 * Math.PI), 15, Number.POSITIVE_INFINITY]
  for (let a = 95; a <= 167; a += 4)
    for (let p = 9; p <= 24; p += 1.5) {
      // The grid has 19 angles and 11 powers, so 209 flights are computed per turn.
      const { hit } = fly(towards(degrees(a)), p)
      const far = Math.sqrt((hit.x - player.x) ** 2 + (hit.y - player.y) ** 2)
      if (hit.type !== 'miss' && far < nearest) [angle, power, nearest] = [towards(degrees(a)), p, far]
    }

  const outwards = bot.side === 'right' ? 1 : -1
  if (skill.walkIn) {
    power += memory.powAdj
    angle += outwards * memory.angAdj
  }
  // Half the width to either side: a noise of 0.16 means at most 0.08 radians off.
  angle = clamp(angle + (random() - 0.5) * skill.noise, MIN_ANGLE, MAX_ANGLE)
  power = clamp(power + (random() - 0.5) * skill.powNoise, MIN_POWER, MAX_POWER)
  if (skill.walkIn) {
    // Past the player: less next time.
    const tooFar = outwards * (player.x - fly(angle, power).hit.x)
    // Within 40 units the memory is left alone. A shot 60 too far takes 0.4 off the remembered
    // power and 0.01 off the remembered angle, which makes the next one weaker and steeper.
    if (Math.abs(tooFar) > 40) {
      memory.powAdj = clamp(memory.powAdj - 0.4 * Math.sign(tooFar), -4, 4)
      memory.angAdj = clamp(memory.angAdj - 0.01 * Math.sign(tooFar), -0.1, 0.1)
    }
  }
  Object.assign(bot, { angle, power, weapon: ammoOf(bot, weapon) ? weapon : 'shell' })
}
