import { slot } from '../../kit.ts'
import type { World } from '../../world.ts'
import { end } from './ending.ts'
import type { Live } from './live.ts'

/** Milliseconds. Hosts tell every 30 s that they are there. */
export const liveRules = slot(() => ({
  /** From then on a silent host counts as away. */
  away: 45_000,
  /** From then on the session of a silent host is over. */
  silence: 120_000,
  /** How long a break lasts at most. */
  pause: 300_000,
}))

export const isHostThere = (world: World, { isSample, pausedAt, heardAt }: Live) =>
  isSample || !!pausedAt || world.now() - heardAt < liveRules(world).away

const ends = new WeakMap<Live, () => void>()

/** Ends a session in time: that of a silent host, or one whose break has lasted too long. */
export function watch(world: World, live: Live) {
  ends.get(live)?.()
  if (live.endedAt || live.isSample) return
  const { silence, pause } = liveRules(world)
  const until = live.pausedAt ? live.pausedAt + pause : live.heardAt + silence
  ends.set(
    live,
    world.after(until - world.now(), () => end(world, live, 'timeout')),
  )
}

/** The host is there. */
export function hear(world: World, live: Live) {
  live.heardAt = world.now()
  watch(world, live)
}
