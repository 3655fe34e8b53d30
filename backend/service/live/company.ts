import type { World } from '../../world.ts'
import type { Live } from './live.ts'
import { SampleAudience } from './sample-audience.ts'
import { companyRules, SampleHost } from './sample-host.ts'
import { runningLive } from './sessions.ts'

const hosts = new WeakMap<Live, SampleHost>()

function hostOf(world: World, live: Live): SampleHost {
  const host = hosts.get(live) ?? new SampleHost(world, live)
  hosts.set(live, host)
  return host
}

const audiences = new WeakMap<Live, SampleAudience>()

/**
 * Somebody comes into a room: life begins there. When a sample person hosts it, that ends with the last real viewer;
 * a real host gets visitors for as long as they are there.
 */
export function liven(world: World, id: unknown) {
  const live = runningLive(world, id)
  if (!live || !companyRules(world).awake) return
  if (live.isSample) return hostOf(world, live).begin()
  const audience = audiences.get(live) ?? new SampleAudience(world, live)
  audiences.set(live, audience)
  audience.begin()
}

/** The next thing that would happen in this room, now. */
export const moveOn = (world: World, live: Live) => hostOf(world, live).act()

/** Sample hosts look at what was asked of them. */
export function showVip(world: World, id: unknown) {
  const live = runningLive(world, id)
  if (live?.isSample && companyRules(world).awake) hostOf(world, live).grantSoon()
}
