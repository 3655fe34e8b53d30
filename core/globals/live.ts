import type { LiveSessionId } from '../records/live.ts'
import type { Connection } from './realtime.ts'

/** A missing callback does nothing. */
export interface LiveClientOptions {
  /** The connection is lost. */
  onReconnecting?(): unknown
  /** It is back. */
  onReconnected?(): unknown
  /** The session has ended, or the connection stayed lost: the watch is over. The reason is always "Stream Ended". */
  onAutoResume?(reason: string): unknown
  /** After each look at the incoming video: whether it arrives badly. */
  onLowLatency?(isPoor: boolean): unknown
}

/** Watches over the connection of a page that shows a live session. */
export interface LiveWatch {
  start(sessionId: LiveSessionId, peer?: RTCPeerConnection | null): void
  destroy(): void
}

declare global {
  interface Window {
    LiveClient?: new (options: LiveClientOptions) => LiveWatch
    /** The connection that the page of a live session uses. */
    _spotlightSocket?: Connection | null
  }
}
