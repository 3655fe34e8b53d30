/*
 * Ends a live session: it stamps the time, calls off stage invitations, returns open VIP requests,
 * announces the end, closes the media and empties the room.
 */
import type { LiveSessionEnd } from '#core/records/live.ts'
import { closeMedia } from '../../stand-ins/media/door.ts'
import type { World } from '../../world.ts'
import type { Live } from './live.ts'
import { about, tellList } from './tell.ts'
import { openVip, returnVip } from './vip.ts'

export function end(world: World, live: Live, reason: NonNullable<LiveSessionEnd['reason']>) {
  // A second call stops here, so the first reason stands and nothing is returned or announced
  // twice.
  if (live.endedAt) return
  live.endedAt = world.now()
  for (const { callOff } of live.invited.values()) callOff()
  live.invited.clear()
  for (const request of openVip(world, live)) returnVip(world, request)
  tellList(world, live, 'live:session_ended', { ...about(live), reason })
  closeMedia(world, live.id)
  live.members.clear()
  live.waiting.clear()
}
