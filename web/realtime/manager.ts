import type { Connection, GlobalSocketManagerModule } from '#core/globals/realtime.ts'
import type { WebCallManager } from '#core/globals/web-calls.ts'
import { readClaims } from '#core/page/token-clock.ts'
import { listen } from '#core/realtime/listen.ts'
import type { VerificationResult } from '#core/records/verification.ts'
import { within } from '#core/time/within.ts'
import { apiBase } from '#web/http/api-base.ts'
import { isUnanswered } from '#web/session/renew.ts'
import { samePerson, storedToken } from '#web/session/tokens.ts'
import { sendOnline } from './api.ts'
import { makeCallHandler } from './call-handler.ts'
import { connect } from './connect.ts'
import { isInFrame, parentConnection } from './frame.ts'
import { injectScript } from './inject-script.ts'
import { bindSubjects } from './subjects.ts'

const HEARTBEAT = 30_000
/** A token that runs out within this time is refreshed before it is used. */
const FRESH_FOR = 10_000
const REFRESH_LIMIT = 6000
const FIRST_RETRY = 1000
const LONGEST_RETRY = 5000

/**
 * A connection on its way would introduce itself a second time, and the backend ends it for that. One that only waits for
 * its next attempt, for up to 5 s, makes it now.
 */
function bringBack(connection: Connection) {
  if (connection.active && connection.io?.engine?.readyState === 'closed') connection.disconnect()
  if (!connection.active) connection.connect()
}

/** The one realtime connection of a window. */
export class SocketManager implements GlobalSocketManagerModule {
  socket: Connection | null = null
  isInitialized = false
  callManager: WebCallManager | null = null
  _readyResolve!: (connection: Connection | null) => void
  readyPromise = new Promise<Connection | null>(resolve => {
    this._readyResolve = resolve
  })
  _heartbeatInterval: ReturnType<typeof setInterval> | null = null
  _vrPendingData: VerificationResult | null = null

  /** Counts the times that the connection was ended for good. */
  private ended = 0
  private starting: Promise<Connection | null> | undefined
  /** The token that the connection was last opened with. */
  private sentToken = ''
  /** A refused token that could not be refreshed: asking again and again would help nobody. */
  private deadToken: string | null = null
  private retryTimer: ReturnType<typeof setTimeout> | undefined
  private retryDelay = FIRST_RETRY

  initialize() {
    if (!this.starting) {
      const starting = this.start().finally(() => {
        if (this.starting === starting) this.starting = undefined
      })
      this.starting = starting
    }
    return this.starting
  }

  getSocket() {
    return this.socket
  }

  setOffline(offline: boolean) {
    if (isInFrame()) return
    // The connection stays: the client notices the lost network itself and comes back. Without the heartbeat
    // nothing piles up meanwhile.
    if (offline) this._stopHeartbeat()
    else if (this.socket?.connected) this._startHeartbeat()
    // One that was closed by hand stays closed: a phone's app in the background wants none.
    else if (this.socket && this.socket.active !== false && storedToken()) void this.reconnect(this.socket)
  }

  destroy() {
    this.ended++
    this.starting = undefined
    clearTimeout(this.retryTimer)
    this._stopHeartbeat()
    if (this.callManager) {
      this.callManager.destroy()
      window.globalCallManager = null
    }
    if (!isInFrame()) this.socket?.disconnect()
    this.socket = null
    this.isInitialized = false
  }

  async initializeCallManager() {
    const connection = this.socket
    if (!connection?.connected) return console.warn('[GlobalSocket] No connection for calls')
    // The app has its own calls; a second handler would answer each event once more.
    if (window.__LU_MOBILE_SPA__) return console.debug('[GlobalSocket] Calls are left to the app')
    const handler = await makeCallHandler(connection)
    if (handler) this.callManager = handler
  }

  async _ensureFreshToken() {
    const exp = readClaims(storedToken())?.exp
    if (exp && exp * 1000 < Date.now() + FRESH_FOR) await this.refresh()
  }

  private async refresh() {
    if (!window.ApiUtils?.refreshToken) return
    // The limit holds even where the phone's network layer ignores an abort. Whatever came of it, the next attempt
    // reads the token that is stored then.
    await within(REFRESH_LIMIT, window.ApiUtils.refreshToken()).catch(() => {})
  }

  _injectScript(src: string, id: string) {
    return injectScript(src, id)
  }

  _startHeartbeat() {
    this._stopHeartbeat()
    this._heartbeatInterval = setInterval(
      () => this.socket?.emit('heartbeat', { timestamp: Date.now() }),
      HEARTBEAT,
    )
  }

  _stopHeartbeat() {
    if (this._heartbeatInterval) clearInterval(this._heartbeatInterval)
    this._heartbeatInterval = null
  }

  _seedOnlineStatus() {
    const token = storedToken()
    if (token) sendOnline(token).catch(() => {})
  }

  isOutdated(): boolean {
    const stored = storedToken()
    if (!stored || !this.sentToken) return false
    const [sent, now] = [readClaims(this.sentToken)?.sid, readClaims(stored)?.sid]
    return !samePerson(this.sentToken, stored) || !!(sent && now && sent !== now)
  }

  private settle(connection: Connection | null) {
    this._readyResolve(connection)
    // Some have waited since before anybody was signed in.
    if (connection) window.dispatchEvent(new CustomEvent('lu:connection-made', { detail: connection }))
    return connection
  }

  private async start(): Promise<Connection | null> {
    if (isInFrame()) {
      this.socket ??= parentConnection()
      this.isInitialized = !!this.socket
      return this.settle(this.socket)
    }
    if (this.socket && this.isInitialized) {
      if (!this.socket.connected || this.isOutdated()) await this.reconnect(this.socket)
      return this.settle(this.socket)
    }
    const { ended } = this
    if (storedToken()) await this._ensureFreshToken()
    if (ended !== this.ended) return null
    // The person may have signed out during the wait.
    if (!storedToken()) {
      console.log('[GlobalSocket] Not connecting: nobody is signed in')
      return this.settle(null)
    }
    try {
      this.socket = connect(token => {
        if (token) this.sentToken = token
      })
      // Before the handshake, so that whoever waits hears the first events.
      this.settle(this.socket)
      if (this.socket) this.listen(this.socket)
      this.isInitialized = !!this.socket
      return this.socket
    } catch (error) {
      console.error('[GlobalSocket] Connecting failed:', error)
      return this.settle(null)
    }
  }

  /** Connects the same object again: listeners that others have put on it must survive. */
  private async reconnect(connection: Connection) {
    if (this.isOutdated()) {
      // Events that still wait would go out under the next person's name.
      if (!samePerson(this.sentToken, storedToken())) connection.sendBuffer = []
      connection.disconnect()
    }
    await this._ensureFreshToken()
    if (connection !== this.socket) return
    try {
      bringBack(connection)
    } catch (error) {
      console.error('[GlobalSocket] Reconnecting failed:', error)
    }
  }

  private listen(connection: Connection) {
    listen(connection, {
      connect: () => {
        this.retryDelay = FIRST_RETRY
        void this.initializeCallManager()
        this._startHeartbeat()
        this._seedOnlineStatus()
      },
      disconnect: reason => {
        this._stopHeartbeat()
        console.log('[GlobalSocket] Disconnected:', reason)
        if (reason === 'io server disconnect') this.retry(connection)
      },
      connect_error: error => {
        const reason = error?.message || error?.description || '(no message)'
        console.warn('[GlobalSocket] Connection failed:', reason, error?.type, apiBase('refuse'))
        if (connection.active === false) this.retry(connection, storedToken())
      },
    })
    this._vrPendingData = null
    bindSubjects(connection)
  }

  /**
   * The client comes back from a lost network by itself, but gives up when the backend refuses it or closes the
   * connection, as it does with a token that ran out while the computer slept.
   */
  private retry(connection: Connection, refused?: string | null) {
    clearTimeout(this.retryTimer)
    this.retryTimer = setTimeout(async () => {
      if (!storedToken()) return
      if (storedToken() === refused && refused !== this.deadToken) {
        const began = Date.now()
        // Whatever the clock of this device says of it.
        await this.refresh()
        if (storedToken() === refused && !isUnanswered(began)) {
          this.deadToken = refused
          // If the session has ended, the answer to a question says so, and why: nobody waits for a connection then.
          void window.ProfileCache?.getProfile({ forceRefresh: true })
        }
      }
      if (connection !== this.socket) return
      // Until there is another token, the backend's answer stays the same.
      if (storedToken() === this.deadToken) this.retry(connection, refused)
      else bringBack(connection)
    }, this.retryDelay)
    this.retryDelay = Math.min(this.retryDelay * 2, LONGEST_RETRY)
  }
}
