import { LATER, service } from '../page/service.ts'
import type { GameId } from '../records/games.ts'
import type { QuickMatchEnqueueReply, QuickMatchHeartbeatReply } from '../records/quick-match.ts'

// The queue in which strangers find each other. Everybody has one place there, for one game or for several.

const ROOT = '/api/games/findme/quick-match'
/** Milliseconds. */
const HEARTBEAT = 10_000
/** Heartbeats in a row without an answer: by then the backend has given the place up. */
const LOST = 3

/** Also changes a place that there is. */
export const enqueue = (game_ids: GameId[], preferred?: GameId | null) =>
  service.post<QuickMatchEnqueueReply>(`${ROOT}/enqueue`, {
    game_ids,
    ...(preferred && { preferred_game_id: preferred }),
  })

/** Whoever leaves a queue or a match often leaves the page, too. */
const LAST = { ...LATER, keepalive: true }
export const leaveQueue = (game_ids: GameId[]) => service.post(`${ROOT}/cancel`, { game_ids }, LAST)
/** Sets the other player free at once. */
export const declineMatch = (match_id: string) => service.post(`${ROOT}/decline`, { match_id }, LAST)

interface Told {
  heard?: (reply: QuickMatchHeartbeatReply) => void
  /** The place is gone: the backend says so, or can't be asked for too long. */
  lost: (isCertain: boolean) => void
}

/** Keeps the place until it is lost, or `end` is called. */
export function keepPlace({ heard, lost }: Told) {
  let failures = 0
  let isBeating = false
  let isOver = false
  const timer = setInterval(beat, HEARTBEAT)
  function end() {
    isOver = true
    clearInterval(timer)
  }
  async function beat() {
    // Without a network an answer can take long, and others would pile up behind it.
    if (isBeating || isOver) return
    isBeating = true
    const reply = await service.post<QuickMatchHeartbeatReply>(`${ROOT}/heartbeat`, {}).catch(() => null)
    isBeating = false
    if (isOver) return
    failures = reply ? 0 : failures + 1
    if (reply) heard?.(reply)
    const isExpired = reply?.status === 'expired'
    if (!isExpired && failures < LOST) return
    end()
    lost(isExpired)
  }
  return { beat, end }
}
