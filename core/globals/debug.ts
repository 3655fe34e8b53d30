import type { Connection } from './realtime.ts'

/** What is known about the session, for a developer; which fields are there tells how far the look came. */
export interface SessionStatus {
  /** Not a development host: nothing was read or sent. */
  disabled?: true
  hasToken?: boolean
  backend?: unknown
  backendError?: unknown
  error?: string
}

declare global {
  interface Window {
    DebugUtils?: {
      checkSessionStatus(): Promise<SessionStatus>
      testWebSocket(): Connection | undefined
      monitorAPIRequests(): void
    }
    /** The last test connection. */
    debugSocket?: Connection
  }
}
