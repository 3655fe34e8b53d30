import type { QuickMatchHeartbeatReply } from '../records/quick-match.ts'
import { heartbeat } from './api.ts'

// The queue in which strangers find each other. Everybody has one place there, for one game or for several.

/** Milliseconds. */
const HEARTBEAT = 10_000
/** Heartbeats in a row without an answer: by then the backend has given the place up. */
const LOST = 3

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
    const reply = await heartbeat().catch(() => null)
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
