import { clamp } from '../kit/numbers.ts'
import { makeRng } from '../kit/random.ts'
import { type Bot, resetBots } from './bots.ts'
import type { Effects } from './effects.ts'
import type { Ghost } from './ghost.ts'
import { buildTrack, type Track } from './track.ts'
import { buildMountains, buildTraffic, type Mountains, type TrafficCar } from './traffic.ts'
import {
  ENDLESS_CAR_EVERY_M,
  ENDLESS_LIVES,
  MATCH_SEC,
  MAX_SPEED,
  METERS_PER_UNIT,
  RAMP_ENDLESS_M,
  RAMP_SPRINT_SEC,
} from './tuning.ts'

export type Mode = 'sprint' | 'endless'

/** The player's car. */
export interface Player {
  /** On the loop, and across the road. */
  pos: number
  x: number
  speed: number
  /** The meter, 0 to 100. */
  nitro: number
  nitroActive: boolean
  /** The meter ran dry while nitro was held: a boost needs a new press, or some of it back. */
  spent: boolean
  distance: number
  /** Whole meters and bonus points. */
  score: number
  topSpeed: number
  nearMisses: number
  bonusPoints: number
  missCombo: number
  /** On the race's clock, as all that ends in `Expire` or `Until`. */
  missComboExpire: number
  bestNotified: boolean
  crashes: number
  lives: number
  nextCarAtM: number
  crashedUntil: number
  /** Seconds. */
  spin: number
}

/** What fingers, mouse and keys want. */
export interface Input {
  /** -1 to 1. */
  steer: number
  nitro: boolean
}

export interface Happens {
  boosted(): void
  crashed(): void
  skimmed(multiplier: number): void
  passedBest(): void
}

export interface Race extends Effects {
  phase: 'lobby' | 'countdown' | 'playing' | 'over'
  mode: Mode
  inDuel: boolean
  /** 0 to 1: everybody drives faster, and dusk turns into night. */
  rampT: number
  startedAt: number
  track: Track
  cars: TrafficCar[]
  mountains: Mountains
  player: Player
  bots: Bot[]
  /** The opponent of a duel, as far as they are heard of. */
  ghost?: Ghost
  input: Input
  /** Of the running mode, as it stood at the start. */
  bestScore: number
  happens: Partial<Happens>
  random: () => number
  /** Milliseconds. */
  now: () => number
}

const newPlayer = (): Player => ({
  pos: 0,
  x: 0,
  speed: 0,
  nitro: 100,
  nitroActive: false,
  spent: false,
  distance: 0,
  score: 0,
  topSpeed: 0,
  nearMisses: 0,
  bonusPoints: 0,
  missCombo: 0,
  missComboExpire: 0,
  bestNotified: false,
  crashes: 0,
  lives: ENDLESS_LIVES,
  nextCarAtM: ENDLESS_CAR_EVERY_M,
  crashedUntil: 0,
  spin: 0,
})

/** A new road with everything on it. The order of building belongs to the seed. */
export function resetWorld(race: Race, seed: string) {
  const rng = makeRng(seed)
  race.track = buildTrack(rng)
  race.cars = buildTraffic(race.track, rng)
  race.mountains = buildMountains(rng)
  race.player = newPlayer()
  race.bots = resetBots()
  race.ghost = undefined
  Object.assign(race, { texts: [], sparks: [], shake: 0, flare: 0, skyOffset: 0 })
}

export function makeRace(
  happens: Partial<Happens> = {},
  { seed = 'solo', random = Math.random, now = () => performance.now() } = {},
): Race {
  const race = {
    phase: 'lobby',
    mode: 'sprint',
    inDuel: false,
    rampT: 0,
    startedAt: 0,
    input: { steer: 0, nitro: false },
    bestScore: 0,
    happens,
    random,
    now,
  } as Race
  startDemo(race, seed)
  return race
}

/** A drive behind the start screen, already moving. Intensity stays as the last run left it. */
export function startDemo(race: Race, seed: string) {
  race.phase = 'lobby'
  resetWorld(race, seed)
  race.player.speed = 0.62 * MAX_SPEED
}

export const metersOf = ({ distance }: Player) => distance * METERS_PER_UNIT

export function countScore(player: Player) {
  player.score = Math.floor(metersOf(player)) + player.bonusPoints
}

/** A new run, before its countdown. */
export function layOut(race: Race, seed: string, mode: Mode) {
  resetWorld(race, seed)
  Object.assign(race, { phase: 'countdown', mode, rampT: 0 })
}

export function beginPlay(race: Race) {
  race.phase = 'playing'
  race.startedAt = race.now()
}

const elapsed = (race: Race) => (race.now() - race.startedAt) / 1000

export function endPlay(race: Race) {
  race.phase = 'over'
  // What the very last step brought counts, too.
  countScore(race.player)
}

/** Whole seconds of a sprint, as they are shown. */
export const timeLeft = (race: Race) =>
  race.phase === 'playing' ? clamp(Math.ceil(MATCH_SEC - elapsed(race)), 0, MATCH_SEC) : MATCH_SEC

/** Once a frame of play. */
export function rampUp(race: Race) {
  const share =
    race.mode === 'endless' ? metersOf(race.player) / RAMP_ENDLESS_M : elapsed(race) / RAMP_SPRINT_SEC
  race.rampT = Math.min(1, share)
}

/** The last crash of an endless run is seen to its end. */
export function isOver(race: Race): boolean {
  if (race.phase !== 'playing') return false
  return race.mode === 'endless' ? race.player.lives <= 0 && race.player.spin <= 0 : timeLeft(race) === 0
}
