import { clampNum, wholeNum } from '../kit/numbers.ts'
import type { Battle, Key } from './battle.ts'
import { otherOf } from './battle.ts'
import { isDropKind } from './drops.ts'
import { MAX_ANGLE, MAX_POWER, MIN_ANGLE, MIN_POWER, settleTank, withinReach } from './tank.ts'
import { W } from './terrain.ts'
import { prepareShot, RATE, type Shot, TURN_TIME_SEC } from './turns.ts'
import { isWeapon } from './weapons.ts'

/** Who fires sees their own tank on the left, and says everything as they see it. */
const asSeenBy = ({ tanks }: Battle, key: Key) => {
  const isLeft = tanks[key].side === 'left'
  return {
    x: (x: number) => (isLeft ? x : W - x),
    angle: (angle: number) => (isLeft ? angle : Math.PI - angle),
    wind: (wind: number) => (isLeft ? wind : -wind),
  }
}

/** The shot that this page's player fires now, for both pages. */
export function sayShot(battle: Battle) {
  const tank = battle.tanks.host
  const { weapon, angle, power, wind, steps, next } = prepareShot(battle, tank)
  const seen = asSeenBy(battle, 'host')
  return {
    weapon,
    angle: seen.angle(angle),
    power,
    wind: seen.wind(wind),
    fromX: seen.x(tank.x),
    steps,
    nextWind: seen.wind(next.wind),
    nextDrop: next.drop ? { x: seen.x(next.drop.x), kind: next.drop.kind } : null,
  }
}

/**
 * Takes a shot from what was said of it, and puts its tank where it was fired. Both pages do it, the shooter's too:
 * so neither holds a digit that the other doesn't.
 */
export function readShot(battle: Battle, key: Key, said: unknown): Shot {
  const { weapon, angle, power, wind, fromX, steps, nextWind, nextDrop } = Object(said) as Record<
    string,
    unknown
  >
  const seen = asSeenBy(battle, key)
  const tank = battle.tanks[key]
  const x = clampNum(fromX, 0, W, seen.x(tank.x))
  tank.x = withinReach(seen.x(x), tank, battle.tanks[otherOf(key)])
  settleTank(battle.terrain, tank)
  const drop = Object(nextDrop) as Record<string, unknown>
  return {
    weapon: isWeapon(weapon) ? weapon : 'shell',
    angle: seen.angle(clampNum(angle, MIN_ANGLE, MAX_ANGLE, 0.75 * Math.PI)),
    power: clampNum(power, MIN_POWER, MAX_POWER, 15),
    wind: seen.wind(clampNum(wind, -7, 7, seen.wind(battle.wind))),
    steps: wholeNum(steps, 0, TURN_TIME_SEC * RATE, battle.steps),
    next: {
      wind: seen.wind(clampNum(nextWind, -7, 7, 0)),
      drop: isDropKind(drop.kind)
        ? { x: seen.x(clampNum(drop.x, 40, 960, 500)), kind: drop.kind }
        : undefined,
    },
  }
}
