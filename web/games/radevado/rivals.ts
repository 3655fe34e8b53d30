import type { MatchInputEvent } from '#core/records/games.ts'
import { clamp, clampNum, num, wholeNum } from '../kit/numbers.ts'
import { type Bird, FLAP_VY, GRAVITY, newBird, scrollSpeed, tilt } from './bird.ts'
import { TINTS } from './bot.ts'

/** Between two messages, a rival flies on by itself for so long, then waits where it is. Seconds. */
const GUESS_S = 0.6
/** What was shown and turns out wrong is put right within so many seconds, not at once. */
const SLIP_S = 0.12
/** Who says nothing for so long is out; the relay keeps the place of a lost connection for the second time. */
const SILENCE_MS = 25_000
const GRACE_MS = 20_000
/** Who hasn't begun by then doesn't come: the host's start is repeated for 6 s, and the countdown takes three. */
const NO_SHOW_MS = 10_000
const MOST_PIPES = 999

/** Somebody on another phone: nothing of their flight is decided here. */
export interface Ghost extends Bird {
  name: string
  readonly tint: string
  /** Milliseconds on the page's clock. */
  lastAt: number
  /** How far the last word was from what was shown until then. */
  slip: number
  /** Milliseconds of this page's frames since the last word: a page that slept hasn't waited. */
  silentMs: number
}
export type PeerKey = number | string
export const keyOf = (event?: { user_id?: number } | null): PeerKey => event?.user_id ?? 'peer'

/** In the order in which they were first heard. */
export type Ghosts = Map<PeerKey, Ghost>

const newGhost = (key: PeerKey, name: string): Ghost => ({
  ...newBird(),
  name,
  tint: typeof key === 'number' ? TINTS[Math.abs(key) % TINTS.length]! : TINTS[0],
  lastAt: 0,
  slip: 0,
  silentMs: 0,
})

/** Somebody who is expected, at the start with everybody else. */
export const awaited = (key: PeerKey, name: string): Ghost => ({
  ...newGhost(key, name),
  silentMs: SILENCE_MS - NO_SHOW_MS,
})

/** `flown` runs for a ghost whose flight has ended. */
export function end(ghost: Ghost | undefined, flown: (ghost: Ghost) => void) {
  if (!ghost?.alive) return
  ghost.alive = false
  flown(ghost)
}

interface Hearing {
  ghosts: Ghosts
  now: number
  nameOf: (key: PeerKey) => string
  flown: (ghost: Ghost) => void
}

/** What rivals tell of their birds, eight times a second, at each flap and at the end. */
export function hear(event: MatchInputEvent | null, { ghosts, now, nameOf, flown }: Hearing) {
  if (!event) return
  const key = keyOf(event)
  let ghost = ghosts.get(key)
  if (event.action === 'flap' && ghost) ghost.flapAt = now
  if (event.action === 'dead') end(ghost, flown)
  if (event.action !== 'bird' || !event.payload) return

  const { d, y, vy, p, a } = event.payload
  if ([d, y, vy].some(value => Number.isNaN(num(value, Number.NaN)))) return
  const at = clampNum(d, 0, 700)
  // Who flies moves on: a page in the background repeats its last word for ever.
  if (a && ghost?.d === at) return
  if (!ghost) {
    ghost = newGhost(key, nameOf(key))
    ghosts.set(key, ghost)
  }
  const shown = guess(ghost, now).y
  const isFlying = ghost.alive && !!ghost.lastAt && at > ghost.d
  ghost.d = at
  ghost.y = clampNum(y, 0, 1)
  ghost.slip = isFlying ? shown - ghost.y : 0
  ghost.vy = clampNum(vy, -2, 2)
  ghost.score = wholeNum(p, 0, MOST_PIPES)
  ghost.rot = tilt(ghost.vy)
  Object.assign(ghost, { lastAt: now, silentMs: 0 })
  if (!a) end(ghost, flown)
  ghost.alive = !!a
}

/** A final score never lowers what was seen. */
export function hearFinish(ghost: Ghost | undefined, score: unknown, flown: (ghost: Ghost) => void) {
  if (ghost) ghost.score = Math.max(ghost.score, wholeNum(score, 0, MOST_PIPES))
  end(ghost, flown)
}

/** The connection of one rival, or of all, is gone: they have as long as the relay waits for them. */
export function lose(ghosts: Ghosts, key?: PeerKey) {
  for (const [each, ghost] of ghosts)
    if (key === undefined || each === key) ghost.silentMs = Math.max(ghost.silentMs, SILENCE_MS - GRACE_MS)
}
export function endSilent(ghosts: Ghosts, ms: number, flown: (ghost: Ghost) => void) {
  for (const ghost of ghosts.values()) {
    ghost.silentMs += ms
    if (ghost.silentMs > SILENCE_MS) end(ghost, flown)
  }
}

const fallen = (vy: number, t: number) => vy * t + (GRAVITY * t * t) / 2

/** Where a rival is by now: in free fall since their last word, or since a flap that came after it. */
export function guess({ alive, lastAt, flapAt, slip, d, y, vy, score }: Ghost, now: number) {
  if (!alive || !lastAt) return { d, y }
  const t = Math.min(GUESS_S, (now - lastAt) / 1000)
  const risen = clamp((now - flapAt) / 1000, 0, t)
  const moved = flapAt > lastAt ? fallen(vy, t - risen) + fallen(FLAP_VY, risen) : fallen(vy, t)
  const off = slip * Math.max(0, 1 - t / SLIP_S)
  return { d: d + scrollSpeed(score) * t, y: Math.min(1, y + moved + off) }
}

/** A player's own bird, as it is told to the others. */
export const ownState = ({ d, y, vy, score, alive }: Bird) => ({
  d: Number(d.toFixed(3)),
  y: Number(y.toFixed(3)),
  vy: Number(vy.toFixed(2)),
  p: score,
  a: alive,
})
