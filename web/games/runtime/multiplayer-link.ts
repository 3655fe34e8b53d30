import type { MatchLink } from '#core/globals/games.ts'
import type { Connection, HeardEvents } from '#core/globals/realtime.ts'
import type { ClientEvents } from '#core/records/events.ts'
import type { MatchScoreMeta } from '#core/records/games.ts'

const PING_INTERVAL_MS = 2000
const PEER_TIMEOUT_MS = 6000
const WATCH_INTERVAL_MS = 3000
const CONNECTION_RETRY_MS = 400

type Sent = 'match_score' | 'match_input' | 'match_finish' | 'match_ping'
type Kind = 'joined' | 'left' | 'score' | 'input' | 'finish' | 'disconnected' | 'blocked' | 'ping'

/** What is heard of the other member; `alive` marks what only a present member causes. */
const EVENTS: [event: keyof HeardEvents, kind: Kind, alive: boolean][] = [
  ['match_peer_joined', 'joined', true],
  ['match_score', 'score', true],
  ['match_input', 'input', true],
  ['match_finish', 'finish', true],
  ['match_ping', 'ping', true],
  ['match_peer_left', 'left', false],
  ['match_peer_disconnected', 'disconnected', false],
  ['match_blocked', 'blocked', false],
]

// biome-ignore lint/suspicious/noExplicitAny: the typed interface of the link says what each kind carries
type Hear = (event: any) => void

/** The app's connection outlives the game frames that borrow it, so it remembers the handlers of the last one. */
type SharedConnection = Connection & { __matchHandlers?: [event: keyof HeardEvents, hear: Hear][] }

function connected(): SharedConnection | null {
  let manager = window.GlobalSocketManager
  if (window.parent !== window)
    try {
      manager = window.parent.GlobalSocketManager ?? manager
    } catch {}
  const connection = manager?.getSocket()
  return connection?.connected ? connection : null
}

class Link implements MatchLink {
  private readonly heard: Record<Kind, Hear[]> = {
    joined: [],
    left: [],
    score: [],
    input: [],
    finish: [],
    disconnected: [],
    blocked: [],
    ping: [],
  }
  private connection: SharedConnection | null = null
  private joined = false
  private timers: ReturnType<typeof setInterval>[] = []
  private search: ReturnType<typeof setTimeout> | undefined
  private lastSignal = 0
  private everHeard = false
  private silenceTold = false
  private leavesWithPage = false

  constructor(readonly matchId: string) {}

  join() {
    clearTimeout(this.search)
    const connection = this.connection?.connected ? this.connection : connected()
    if (!connection) {
      this.search = setTimeout(() => this.join(), CONNECTION_RETRY_MS)
      return
    }
    this.listen(connection)
    connection.emit('match_join', { match_id: this.matchId })
    this.joined = true
    this.startHeartbeat()
    if (this.leavesWithPage) return
    this.leavesWithPage = true
    // A frame that is taken out of its page fires this event only.
    addEventListener('pagehide', () => {
      const wasJoined = this.joined
      this.leave()
      // A page that the browser kept comes back into its match.
      if (wasJoined) addEventListener('pageshow', event => event.persisted && this.join(), { once: true })
    })
  }

  leave() {
    clearTimeout(this.search)
    connected()?.emit('match_leave', { match_id: this.matchId })
    this.connection?.off('connect', this.joinAgain)
    this.joined = false
    this.stopHeartbeat()
  }

  sendScore(score: number, meta?: MatchScoreMeta | null) {
    this.send('match_score', { score, meta: meta || null })
  }
  sendInput(action: string, payload?: unknown) {
    this.send('match_input', { action, payload: payload || null })
  }
  sendFinish(score: number, meta?: MatchScoreMeta | null) {
    this.send('match_finish', { final_score: score, meta: meta || null })
  }

  onPeerJoined = (hear: Hear) => void this.heard.joined.push(hear)
  onPeerLeft = (hear: Hear) => void this.heard.left.push(hear)
  onPeerScore = (hear: Hear) => void this.heard.score.push(hear)
  onPeerInput = (hear: Hear) => void this.heard.input.push(hear)
  onPeerFinish = (hear: Hear) => void this.heard.finish.push(hear)
  onPeerDisconnected = (hear: Hear) => void this.heard.disconnected.push(hear)
  onBlocked = (hear: Hear) => void this.heard.blocked.push(hear)
  onPeerPing = (hear: Hear) => void this.heard.ping.push(hear)

  private send<Event extends Sent>(event: Event, payload: Omit<ClientEvents[Event], 'match_id'>) {
    if (this.joined) connected()?.emit(event, { match_id: this.matchId, ...payload } as ClientEvents[Event])
  }

  private listen(connection: SharedConnection) {
    for (const [event, hear] of connection.__matchHandlers ?? []) connection.off(event, hear)
    connection.__matchHandlers = EVENTS.map(([event, kind, alive]) => {
      const hear: Hear = payload => this.hear(kind, alive, payload)
      connection.on(event, hear)
      return [event, hear]
    })
    // Membership belongs to the connection and is lost with it.
    this.connection?.off('connect', this.joinAgain)
    connection.on('connect', this.joinAgain)
    this.connection = connection
  }

  private readonly joinAgain = () => {
    if (this.joined) this.connection?.emit('match_join', { match_id: this.matchId })
  }

  private hear(kind: Kind, alive: boolean, payload: { match_id?: unknown } | null | undefined) {
    if (payload?.match_id !== this.matchId) return
    if (alive) {
      this.everHeard = true
      this.lastSignal = Date.now()
      this.silenceTold = false
    }
    this.tell(kind, payload)
  }

  private tell(kind: Kind, payload: unknown) {
    for (const hear of this.heard[kind])
      try {
        hear(payload)
      } catch (error) {
        console.error('[MultiplayerLink] handler error', error)
      }
  }

  private startHeartbeat() {
    this.stopHeartbeat()
    this.lastSignal = Date.now()
    this.timers = [
      setInterval(() => this.send('match_ping', {}), PING_INTERVAL_MS),
      setInterval(() => this.watch(), WATCH_INTERVAL_MS),
    ]
  }
  private stopHeartbeat() {
    this.timers.forEach(clearInterval)
    this.timers = []
  }

  /** Who was never heard may still be loading the game; who was and fell silent is reported once. */
  private watch() {
    const gap = Date.now() - this.lastSignal
    if (!this.joined || !this.everHeard || this.silenceTold || gap <= PEER_TIMEOUT_MS) return
    this.silenceTold = true
    this.tell('disconnected', { match_id: this.matchId, reason: 'timeout', gap_ms: gap })
  }
}

window.MultiplayerLink = {
  MultiplayerLink: Link,
  fromUrl: () => {
    const matchId = new URLSearchParams(location.search).get('match')
    return matchId ? new Link(matchId) : null
  },
}
