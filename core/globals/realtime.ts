import type { GameInvite, MatchReady } from '#core/records/realtime.ts'

/** The one realtime connection of a window, as its users see it. */
export interface Connection {
  connected: boolean
  id?: string
  // biome-ignore lint/suspicious/noExplicitAny: every event has a payload of its own
  on(event: string, listener: (...payload: any[]) => void): unknown
  // biome-ignore lint/suspicious/noExplicitAny: as above
  off(event: string, listener?: (...payload: any[]) => void): unknown
  emit(event: string, ...payload: unknown[]): unknown
  connect(): unknown
  disconnect(): unknown
}

export interface GlobalSocketManagerModule {
  socket: Connection | null
  readyPromise: Promise<Connection | null>
  initialize(): Promise<Connection | null>
  getSocket(): Connection | null
  setOffline(offline: boolean): void
  destroy(): void
}

declare global {
  interface Window {
    io?: (address: string, options?: Record<string, unknown>) => Connection
    GlobalSocketManager?: GlobalSocketManagerModule
  }
  interface WindowEventMap {
    'lu:network-offline': CustomEvent
    'lu:network-online': CustomEvent
    'lu:game-match-ready': CustomEvent<MatchReady>
    'lu:game-match-declined': CustomEvent<{ match_id?: string }>
    'games:invite': CustomEvent<GameInvite>
    'games:invite-cancelled': CustomEvent<{ id: string | number }>
    'games:invite-declined': CustomEvent
    'games:nudge': CustomEvent
  }
}
