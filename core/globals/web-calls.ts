import type { Connection } from './realtime.ts'

/** The site's call handler, as other modules see it. */
export interface WebCallManager {
  initialize(connection: Connection): unknown
  destroy(): void
  /** True while a call goes on in its floating bubble. */
  isInActiveMinimizedCall?(): boolean
  /** The call that rings now. */
  currentIncomingCall?: unknown
}

declare global {
  interface Window {
    CallManager?: new () => WebCallManager
    /** The page's one call handler. */
    globalCallManager?: WebCallManager | null
    /** The messages page's name for it. */
    callManager?: WebCallManager | null
  }
}
