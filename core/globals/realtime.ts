import type { ClientEvents, ServerEvents } from '#core/records/events.ts'
import type { GameId } from '#core/records/games.ts'
import type { QuickMatchHeartbeatReply } from '#core/records/quick-match.ts'
import type { VerificationResult } from '#core/records/verification.ts'
import type { WebCallManager } from './web-calls.ts'

/** All that a connection tells: the backend's events, and the client library's own about the connection itself. */
export interface HeardEvents extends ServerEvents {
  connect: undefined
  /** Why. */
  disconnect: string
  connect_error: Error & { type?: string; description?: unknown }
}
export type Listener<Event extends keyof HeardEvents> = (payload: HeardEvents[Event]) => unknown
/** What somebody does about several events. */
export type Listeners = { [Event in keyof HeardEvents]?: Listener<Event> }

/** The one realtime connection of a window, as its users see it. */
export interface Connection {
  connected: boolean
  /** False once the client has given up, so that only `connect` brings the connection back. */
  active?: boolean
  /** The client library's own part: "closed" while it waits for its next attempt. */
  io?: { engine?: { readyState: string } }
  id?: string
  on<Event extends keyof HeardEvents>(event: Event, listener: Listener<Event>): unknown
  off<Event extends keyof HeardEvents>(event: Event, listener: Listener<Event>): unknown
  emit<Event extends keyof ClientEvents>(event: Event, payload: ClientEvents[Event]): unknown
  /** Events that wait for the connection to stand again. */
  sendBuffer?: unknown[]
  connect(): unknown
  disconnect(): unknown
}

export interface GlobalSocketManagerModule {
  socket: Connection | null
  isInitialized: boolean
  callManager: WebCallManager | null
  /** Settles once: with the connection as soon as it is made, or with null when there won't be one. */
  readyPromise: Promise<Connection | null>
  _readyResolve: (connection: Connection | null) => void
  _heartbeatInterval: ReturnType<typeof setInterval> | null
  /** The newest verdict that waits for its dialog. */
  _vrPendingData: VerificationResult | null
  /** Makes the connection, or connects the one that exists again. */
  initialize(): Promise<Connection | null>
  getSocket(): Connection | null
  /** True once somebody has signed in anew since the connection was opened: it belongs to an ended session. */
  isOutdated(): boolean
  setOffline(offline: boolean): void
  destroy(): void
  initializeCallManager(): Promise<void>
  /** Refreshes a token that is about to run out. Never rejects. */
  _ensureFreshToken(): Promise<void>
  _injectScript(src: string, id: string): Promise<void>
  _startHeartbeat(): void
  _stopHeartbeat(): void
  _seedOnlineStatus(): void
}

/** A quick-match search that outlives page loads. Pages of the site have it, frames and the app don't. */
export interface QuickMatchPresenceModule {
  isOpen(): boolean
  /** True when the search runs or has found a match at once. */
  start(games: GameId[], preferred?: GameId | null): Promise<boolean>
  /** Why the last search could not begin, where the backend has said so. */
  failure?: unknown
  stop(): Promise<void>
}

declare global {
  interface Window {
    io?: (address: string, options?: Record<string, unknown>) => Connection
    /** Where the client library is loaded from by pages that don't bring it, and its integrity value. */
    SOCKET_IO_URL?: string
    SOCKET_IO_INTEGRITY?: string
    GlobalSocketManager?: GlobalSocketManagerModule
    QuickMatchPresence?: QuickMatchPresenceModule
    /** The match that quick match has taken over: nobody else leads to it. */
    __LU_QM_HANDLED_MATCH__?: string
    /** Set while a page shows verdicts by itself. */
    _verificationPageActive?: boolean
  }
  interface WindowEventMap {
    /** Listeners may be put on it: the handshake is still to come. */
    'lu:connection-made': CustomEvent<Connection>
    'lu:network-offline': CustomEvent
    'lu:network-online': CustomEvent
    /** The realtime connection stands again after it was missing: nobody heard what was told meanwhile. */
    'lu:reconnected': Event
    /** The phone would not let a secure page open an unencrypted connection. */
    'lu:socket-dev-blocked': CustomEvent
    'lu:quick-match-counts': CustomEvent<QuickMatchHeartbeatReply>
    'lu:quick-match-stopped': CustomEvent
    'lu:game-match-ready': CustomEvent<ServerEvents['match_ready']>
    'lu:game-match-declined': CustomEvent<ServerEvents['match_declined']>
    'lu:game-lobby-update': CustomEvent<ServerEvents['game_lobby_update']>
    'games:invite': CustomEvent<ServerEvents['game_invite']>
    'games:invite-cancelled': CustomEvent<ServerEvents['game_invite_cancelled']>
    'games:invite-declined': CustomEvent<ServerEvents['game_invite_declined']>
    /** A run has begun, or has ended. */
    'games:playing': CustomEvent<boolean>
    'games:nudge': CustomEvent<ServerEvents['game_nudge']>
  }
}
