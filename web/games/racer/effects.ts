/** Pixels and seconds, from where a crash throws them. */
export interface Spark {
  x: number
  y: number
  vx: number
  vy: number
  life: number
  maxLife: number
  r: number
  color: string
}
export interface FloatingText {
  txt: string
  color: string
  life: number
  maxLife: number
}
/** What lives for a moment on the screen. */
export interface Effects {
  sparks: Spark[]
  /** The oldest first. */
  texts: FloatingText[]
  /** 0 to 1. */
  shake: number
  /** 0 to 1: the sun blazes at a success. */
  flare: number
  /** How far the view has turned: sun and mountains drift by it. */
  skyOffset: number
  random: () => number
}

const TEXT_SECONDS = 1.1
const MOST_TEXTS = 8
const SPARK_SECONDS = 0.55
const MOST_SPARKS = 160
const GRAVITY = 320

export function floatText({ texts }: Effects, txt: string, color: string) {
  if (texts.length > MOST_TEXTS) texts.shift()
  texts.push({ txt, color, life: TEXT_SECONDS, maxLife: TEXT_SECONDS })
}

/** `speed` in pixels a second, at most. */
export function spark({ sparks, random }: Effects, color: string, n: number, speed: number) {
  for (let i = 0; i < n; i++) {
    if (sparks.length > MOST_SPARKS) sparks.shift()
    const angle = 2 * Math.PI * random()
    const fast = (0.3 + random() * 0.7) * speed
    const [vx, vy] = [Math.cos(angle) * fast, Math.sin(angle) * fast - 60]
    const r = 1.5 + random() * 2.5
    sparks.push({ x: 0, y: 0, vx, vy, life: SPARK_SECONDS, maxLife: SPARK_SECONDS, r, color })
  }
}

/** Once a drawn frame; `dt` in seconds. */
export function stepEffects(effects: Effects, dt: number) {
  for (const one of effects.sparks) {
    one.life -= dt
    one.x += one.vx * dt
    one.y += one.vy * dt
    one.vy += GRAVITY * dt
  }
  for (const text of effects.texts) text.life -= dt
  effects.sparks = effects.sparks.filter(({ life }) => life > 0)
  effects.texts = effects.texts.filter(({ life }) => life > 0)
  effects.shake = Math.max(0, effects.shake - 3 * dt)
  effects.flare = Math.max(0, effects.flare - 1.1 * dt)
}
