/*
 * Watches the realtime connection and, given a peer, the incoming video of one live session, and
 * reports to its owner through callbacks. Socket events and a heartbeat both lead to `lose` or
 * `back`, where `isLost` lets only a change through. A loss that lasts 15 seconds, or word that
 * this session has ended, leads to `end`, which stops the whole watch before it reports.
 */
import type { LiveClientOptions, LiveWatch } from '#core/globals/live.ts'
import type { Connection } from '#core/globals/realtime.ts'
import { isSameSession } from '#core/live/same-session.ts'
import { listen } from '#core/realtime/listen.ts'
import type { LiveSessionId } from '#core/records/live.ts'

const HEARTBEAT_INTERVAL_MS = 5000
/** How long a lost connection may stay lost. */
const AUTO_RESUME_DELAY_MS = 15_000
const STATS_POLL_INTERVAL_MS = 5000
/** Seconds. */
const JITTER_THRESHOLD = 0.05
/** Of all packets. */
const PACKET_LOSS_THRESHOLD = 0.05

/** Whether an incoming video arrives so badly that a lighter presentation is better. */
function isPoor({ type, kind, jitter = 0, packetsLost = 0, packetsReceived = 0 }: RTCInboundRtpStreamStats) {
  if (type !== 'inbound-rtp' || kind !== 'video') return false
  const packets = packetsLost + packetsReceived
  // Without any packets, only the jitter counts. The packet counts are running totals, so the
  // share describes the reception so far, not the last 5 seconds.
  return jitter > JITTER_THRESHOLD || (packets > 0 && packetsLost / packets > PACKET_LOSS_THRESHOLD)
}

class LiveClient implements LiveWatch {
  private sessionId: LiveSessionId | undefined
  private peer: RTCPeerConnection | null = null
  private isLost = false
  private heartbeat: ReturnType<typeof setInterval> | undefined
  private resumeTimer: ReturnType<typeof setTimeout> | undefined
  private statsPoll: ReturnType<typeof setInterval> | undefined
  private connection: Connection | null = null
  private stopListening: (() => void) | undefined

  constructor(private readonly options: LiveClientOptions) {}

  start(sessionId: LiveSessionId, peer: RTCPeerConnection | null = null) {
    this.sessionId = sessionId
    this.peer = peer
    this.follow()
    // A second `start` replaces the intervals of the first, which would otherwise go on beside the
    // new ones.
    clearInterval(this.heartbeat)
    this.heartbeat = setInterval(() => this.check(), HEARTBEAT_INTERVAL_MS)
    clearInterval(this.statsPoll)
    if (peer) this.statsPoll = setInterval(() => this.readStats(peer), STATS_POLL_INTERVAL_MS)
  }

  /**
   * May be called repeatedly. Forgetting the connection makes a later `start` listen afresh.
   */
  destroy() {
    clearInterval(this.heartbeat)
    clearTimeout(this.resumeTimer)
    clearInterval(this.statsPoll)
    this.stopListening?.()
    this.stopListening = undefined
    this.connection = null
    this.isLost = false
    this.peer = null
    this.sessionId = undefined
  }

  /** Listens to the window's connection. It may be made later than the watch begins. */
  private follow() {
    const connection = window.GlobalSocketManager?.socket ?? null
    // The heartbeat comes through here every 5 seconds: without this, it would renew the listeners
    // each time.
    if (connection === this.connection) return
    this.stopListening?.()
    this.connection = connection
    this.stopListening = connection
      ? listen(connection, {
          connect: () => this.back(),
          disconnect: () => this.lose(),
          'live:session_ended': told => {
            if (isSameSession(this.sessionId, told?.session_id)) this.end()
          },
        })
      : undefined
  }

  /** A connection may have gone before anybody listened. */
  private check() {
    this.follow()
    // While the window has no connection object at all, this counts neither as lost nor as back.
    if (this.connection?.connected) this.back()
    else if (this.connection) this.lose()
  }

  private lose() {
    // Repeated disconnects must not start another countdown, because `resumeTimer` can hold only
    // one to cancel.
    if (this.isLost) return
    this.isLost = true
    this.options.onReconnecting?.()
    this.resumeTimer = setTimeout(() => this.end(), AUTO_RESUME_DELAY_MS)
  }

  private back() {
    if (!this.isLost) return
    this.isLost = false
    clearTimeout(this.resumeTimer)
    this.options.onReconnected?.()
  }

  private end() {
    // First, so that the countdown can't end the view again and a watch begun by the callback
    // isn't torn down.
    this.destroy()
    this.options.onAutoResume?.('Stream Ended')
  }

  private async readStats(peer: RTCPeerConnection) {
    if (peer.connectionState === 'closed') return
    try {
      const report: Iterable<RTCInboundRtpStreamStats> = (await peer.getStats()).values()
      // The reading may arrive after `destroy` or after a `start` with another peer: then it is
      // dropped.
      if (this.peer === peer) this.options.onLowLatency?.([...report].some(isPoor))
    } catch {
      // The next reading may go better.
    }
  }
}
window.LiveClient = LiveClient
