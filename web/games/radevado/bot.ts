import { makeRng } from '../kit/random.ts'
import { BIRD_R, type Bird, FLAP_VY, flap, GRAVITY, newBird } from './bird.ts'
import { type Course, FIRST_PIPE_X, gapFor, gapSize, PIPE_SPACING, PIPE_W } from './course.ts'

interface Persona {
  name: string
  /** Seconds between two decisions, from and to. */
  react: readonly [number, number]
  /** Farthest that it aims past the middle of an opening. */
  noise: number
  /** Chance that a new pipe makes it flap twice too often. */
  panic: number
  /** What it keeps between itself and an opening's rim. */
  tol: number
}

const PERSONAS = {
  dovey: { name: 'Dovey', react: [0.046, 0.064], noise: 0.0075, panic: 0, tol: 0.033 },
  swift: { name: 'Swift', react: [0.038, 0.052], noise: 0.005, panic: 0, tol: 0.031 },
  ace: { name: 'Ace', react: [0.032, 0.045], noise: 0.0018, panic: 0, tol: 0.03 },
} as const satisfies Record<string, Persona>
const { dovey, swift, ace } = PERSONAS
const LINEUPS: readonly (readonly Persona[])[] = [[], [swift], [dovey, swift], [dovey, swift, ace]]

const PANIC_MS = 110

export const TINTS = ['#c084fc', '#22d3ee', '#fb7185', '#94a3b8'] as const

export interface Bot extends Bird {
  readonly name: string
  readonly tint: string
  readonly persona: Persona
  readonly random: () => number
  /** Milliseconds on the page's clock. */
  nextDecideAt: number
  /** How far it aims past the middle of the opening ahead. */
  noiseOff: number
  lastPipe: number
  panicFlaps: number
}

/** None to three birds that fly the same course by the same rules. */
export const lineUp = (count: number, seed: string): Bot[] =>
  (LINEUPS[count] ?? []).map((persona, place) => ({
    ...newBird(0.42 + 0.05 * place),
    name: persona.name,
    tint: TINTS[place]!,
    persona,
    random: makeRng(`${seed}-bot${place}`),
    nextDecideAt: 0,
    noiseOff: 0,
    lastPipe: -1,
    panicFlaps: 0,
  }))

/** A chance to flap, just before each step of its flight. */
export function think(bot: Bot, course: Course, now: number) {
  if (!bot.alive || now < bot.nextDecideAt) return
  if (bot.panicFlaps) {
    bot.panicFlaps--
    bot.nextDecideAt = now + PANIC_MS
    return flap(bot, now)
  }
  const { react, noise, panic, tol } = bot.persona
  const [quickest, slowest] = react
  bot.nextDecideAt = now + (quickest + bot.random() * (slowest - quickest)) * 1000

  // It aims at the next opening only once it is clear of this one.
  const cleared = (bot.d - FIRST_PIPE_X - PIPE_W / 2 - BIRD_R) / PIPE_SPACING
  const pipe = Math.max(0, Math.ceil(cleared))
  if (pipe !== bot.lastPipe) {
    bot.lastPipe = pipe
    bot.noiseOff = (bot.random() * 2 - 1) * noise
    if (bot.random() < panic) bot.panicFlaps = 2
  }
  const middle = gapFor(course, pipe) + bot.noiseOff
  const half = gapSize(pipe) / 2
  const sunk = bot.y + bot.vy * slowest + (GRAVITY * slowest ** 2) / 2
  const risen = bot.y - FLAP_VY ** 2 / (2 * GRAVITY)
  if (bot.vy > 0 && sunk > middle + half - tol && risen > middle - half + tol) flap(bot, now)
}
