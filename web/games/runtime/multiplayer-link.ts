/*
 * Ties a game to one match over the app's shared realtime connection and notices when the opponent
 * falls silent. Events of the backend pass through listeners() to tell(), which calls the handlers
 * a game has registered. What the game sends goes through send() and is dropped unless the link
 * has joined and a connection is up. So join() has to come first; it also starts two timers, one
 * that pings and one that watches the silence. leave() stops them, and another join() may follow.
 */
import type { MatchLink } from '#core/globals/games.ts'
import type { Connection, Listener, Listeners } from '#core/globals/realtime.ts'
import type { ClientEvents } from '#core/records/events.ts'
import type {
  MatchBlockedEvent,
  MatchEvent,
  MatchFinishEvent,
  MatchInputEvent,
  MatchLostEvent,
  MatchPeerProfile,
  MatchRef,
  MatchScoreEvent,
  MatchScoreMeta,
} from '#core/records/games.ts'

const PING_INTERVAL_MS = 2000
/**
 * Three ping intervals. As the watch looks every 3000 ms, a silence is reported when it has lasted
 * more than 6000 and up to about 9000 ms.
 */
const PEER_TIMEOUT_MS = 6000
const WATCH_INTERVAL_MS = 3000
const CONNECTION_RETRY_MS = 400

type Sent = 'match_score' | 'match_input' | 'match_finish' | 'match_ping'

/** What is heard of the other member, of the match and of the own connection. */
interface Told {
  joined: MatchPeerProfile
  left: MatchEvent
  score: MatchScoreEvent
  input: MatchInputEvent
  finish: MatchFinishEvent
  disconnected: MatchLostEvent
  blocked: MatchBlockedEvent
  declined: MatchRef
  ping: MatchEvent
  ended: MatchRef
  connection: boolean
}
type Kind = keyof Told
type Hear<K extends Kind> = (event: Told[K]) => void

type MatchHandler = [event: keyof Listeners, hear: Listener<keyof Listeners>]
/** The app's connection outlives the game frames that borrow it, so it remembers the handlers of the last one. */
type SharedConnection = Connection & { __matchHandlers?: MatchHandler[] }

/**
 * Looked up anew for each use, so a replaced connection is found. In a frame the parent's manager
 * goes first; access to a parent of another origin throws, and then the frame's own manager
 * stands.
 */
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
  private readonly heard: { [K in Kind]: Hear<K>[] } = {
    joined: [],
    left: [],
    score: [],
    input: [],
    finish: [],
    disconnected: [],
    blocked: [],
    declined: [],
    ping: [],
    ended: [],
    connection: [],
  }
  /**
   * The one that the listeners sit on, kept so that they can be taken off the same object even
   * when connected() gives another by now.
   */
  private connection: SharedConnection | null = null
  private joined = false
  private timers: ReturnType<typeof setInterval>[] = []
  private search: ReturnType<typeof setTimeout> | undefined
  private lastSignal = 0
  /**
   * Stays true once set, also through leave() and a new join().
   */
  private everHeard = false
  private silenceTold = false
  private wasUp = true
  private leavesWithPage = false

  constructor(readonly matchId: string) {}

  get isUp() {
    return !!connected() && navigator.onLine
  }

  /**
   * May be called again while joined: listen() swaps the handlers and startHeartbeat() the timers,
   * so nothing doubles. Without a connection it tries again every 400 ms until there is one or
   * leave() stops it.
   */
  join() {
    clearTimeout(this.search)
    const connection = this.connection?.connected ? this.connection : connected()
    if (!connection) {
      this.search = setTimeout(() => this.join(), CONNECTION_RETRY_MS)
      return
    }
    // Before the emit, so that an answer finds its handlers in place.
    this.listen(connection)
    connection.emit('match_join', { match_id: this.matchId })
    this.joined = true
    this.startHeartbeat()
    if (this.leavesWithPage) return
    this.leavesWithPage = true
    // A frame that is taken out of its page fires this event only.
    addEventListener('pagehide', () => {
      // Read first, because leave() sets it to false.
      const wasJoined = this.joined
      this.leave()
      // A page that the browser kept comes back into its match.
      if (wasJoined) addEventListener('pageshow', event => event.persisted && this.join(), { once: true })
    })
  }

  leave() {
    clearTimeout(this.search)
    // Not through send(), so it goes out whether or not the link had joined.
    connected()?.emit('match_leave', { match_id: this.matchId })
    this.connection?.off('connect', this.joinAgain)
    this.joined = false
    this.stopHeartbeat()
  }

  sendScore(score: number, meta?: MatchScoreMeta | null) {
    this.send('match_score', { score, meta: meta || null })
  }
  sendInput(action: string, payload?: unknown) {
    // Falsy payloads such as 0 or false go out as null, too.
    this.send('match_input', { action, payload: payload || null })
  }
  sendFinish(score: number, meta?: MatchScoreMeta | null) {
    this.send('match_finish', { final_score: score, meta: meta || null })
  }

  onPeerJoined = (hear: Hear<'joined'>) => void this.heard.joined.push(hear)
  onPeerLeft = (hear: Hear<'left'>) => void this.heard.left.push(hear)
  onPeerScore = (hear: Hear<'score'>) => void this.heard.score.push(hear)
  onPeerInput = (hear: Hear<'input'>) => void this.heard.input.push(hear)
  onPeerFinish = (hear: Hear<'finish'>) => void this.heard.finish.push(hear)
  onPeerDisconnected = (hear: Hear<'disconnected'>) => void this.heard.disconnected.push(hear)
  onBlocked = (hear: Hear<'blocked'>) => void this.heard.blocked.push(hear)
  onDeclined = (hear: Hear<'declined'>) => void this.heard.declined.push(hear)
  onPeerPing = (hear: Hear<'ping'>) => void this.heard.ping.push(hear)
  onEnded = (hear: Hear<'ended'>) => void this.heard.ended.push(hear)
  onConnection = (hear: Hear<'connection'>) => void this.heard.connection.push(hear)

  private send<Event extends Sent>(event: Event, payload: Omit<ClientEvents[Event], 'match_id'>) {
    if (this.joined) connected()?.emit(event, { match_id: this.matchId, ...payload } as ClientEvents[Event])
  }

  private listen(connection: SharedConnection) {
    // Taken off by reference, so listeners that others have on the same events stay. This has to
    // precede the new list, which overwrites the old references.
    for (const [event, hear] of connection.__matchHandlers ?? []) connection.off(event, hear)
    connection.__matchHandlers = Object.entries(this.listeners()) as MatchHandler[]
    for (const [event, hear] of connection.__matchHandlers) connection.on(event, hear)
    // Membership belongs to the connection and is lost with it.
    this.connection?.off('connect', this.joinAgain)
    connection.on('connect', this.joinAgain)
    this.connection = connection
  }

  private listeners(): Listeners {
    const hear =
      <K extends Exclude<Kind, 'connection'>>(kind: K, isPresent = true) =>
      (event: Told[K]) => {
        // Strict, so 1 and '1' differ; an event without a payload has no id and is dropped as
        // well.
        if (event?.match_id !== this.matchId) return
        if (isPresent) this.noteSignal()
        this.tell(kind, event)
      }
    return {
      match_peer_joined: hear('joined'),
      match_score: hear('score'),
      match_input: hear('input'),
      match_finish: hear('finish'),
      match_ping: hear('ping'),
      // Others than the member themselves cause these, too.
      match_peer_left: hear('left', false),
      match_peer_disconnected: hear('disconnected', false),
      match_blocked: hear('blocked', false),
      match_declined: hear('declined', false),
      match_ended: hear('ended', false),
    }
  }

  /**
   * One fixed function per link, as `off` needs the very reference that `on` was given.
   */
  private readonly joinAgain = () => {
    if (this.joined) this.connection?.emit('match_join', { match_id: this.matchId })
  }

  private noteSignal() {
    this.everHeard = true
    this.lastSignal = Date.now()
    this.silenceTold = false
  }

  private tell<K extends Kind>(kind: K, event: Told[K]) {
    for (const hear of this.heard[kind])
      try {
        hear(event)
      } catch (error) {
        console.error('[MultiplayerLink] handler error', error)
      }
  }

  private startHeartbeat() {
    this.stopHeartbeat()
    // Time spent away before this join doesn't count as silence.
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
    const { isUp } = this
    // The comparison makes this one call per change, not one per check.
    if (isUp !== this.wasUp) {
      this.wasUp = isUp
      this.tell('connection', isUp)
      // From here on, silence is theirs again.
      if (isUp) {
        this.lastSignal = Date.now()
        this.silenceTold = false
      }
    }
    // Taken after the reset above: back from 30 s offline the gap is 0, not 30,000, and nothing is
    // reported.
    const gap = Date.now() - this.lastSignal
    if (!this.joined || !this.everHeard || this.silenceTold || gap <= PEER_TIMEOUT_MS) return
    // Set before the handlers run; noteSignal() or a regained connection clears it for the next
    // silence.
    this.silenceTold = true
    this.tell('disconnected', { match_id: this.matchId, reason: isUp ? 'timeout' : 'offline', gap_ms: gap })
    // Another device of the same person may have taken this one's place, and left it.
    if (isUp) this.joinAgain()
  }
}

window.MultiplayerLink = {
  MultiplayerLink: Link,
  fromUrl: () => {
    // A missing and an empty parameter both give null.
    const matchId = new URLSearchParams(location.search).get('match')
    return matchId ? new Link(matchId) : null
  },
}
