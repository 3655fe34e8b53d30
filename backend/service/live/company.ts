import type { World } from '../../world.ts'
import type { Live } from './live.ts'
import { companyRules, SampleHost } from './sample-host.ts'
import { runningLive } from './sessions.ts'

const hosts = new WeakMap<Live, SampleHost>()

function hostOf(world: World, live: Live): SampleHost {
  const host = hosts.get(live) ?? new SampleHost(world, live)
  hosts.set(live, host)
  return host
}

/** Somebody comes into a room: when a sample person hosts it, life begins there. It ends with the last real viewer. */
export function liven(world: World, id: unknown) {
  const live = runningLive(world, id)
  if (!live?.isSample || !companyRules(world).awake) return
  hostOf(world, live).begin()
}

/** The next thing that would happen in this room, now. */
export const moveOn = (world: World, live: Live) => hostOf(world, live).act()

/** Sample hosts look at what was asked of them. */
export function showVip(world: World, id: unknown) {
  const live = runningLive(world, id)
  if (live?.isSample && companyRules(world).awake) hostOf(world, live).grantSoon()
}
