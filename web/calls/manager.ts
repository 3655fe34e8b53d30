import { sendEndBeacon } from '#core/calls/api.ts'
import { Calls } from '#core/calls/calls.ts'
import type { CallHost, CallOutcome } from '#core/calls/host.ts'
import { isSameCall } from '#core/calls/record.ts'
import type { Connection, Listeners } from '#core/globals/realtime.ts'
import type { ActiveCall, Callee, CallPlacer } from '#core/globals/web-calls.ts'
import { iceServers } from '#core/page/ice-servers.ts'
import { MediaAttempt } from '#core/page/media.ts'
import { beforeSessionEnd } from '#core/page/session-end.ts'
import { listen } from '#core/realtime/listen.ts'
import type { CallId, CallRejection, CallType, IncomingCall } from '#core/records/calls.ts'
import { useToast } from '#ui/useToast.ts'
import { avatarAddress } from '#web/person/avatar-address.ts'
import { storedToken } from '#web/session/tokens.ts'
import { CallScreen } from './call-screen.ts'
import { showGiftUnlockModal } from './gift-unlock.ts'
import { tellOutcome } from './outcomes.ts'
import { followedCalls } from './record.ts'
import { RingScreen } from './ring-screen.ts'

/**
 * The calls of one window of the site, on every page: they ring, are answered, shown in full or as a bubble, and go on
 * while pages change around them. The messages page places calls through it, and may tell of them in its own words.
 */
export class CallManager implements CallPlacer {
  socket: Connection | null = null
  isInitialized = false
  private readonly record = followedCalls(() => this.show())
  private readonly calls: Calls
  private readonly ringScreen = new RingScreen({
    accept: () => this.answer(),
    decline: () => this.rejectCall(),
  })
  private readonly screen = new CallScreen({
    toggleMute: () => this.toggleMute(),
    toggleCamera: () => this.calls.toggleCamera(),
    minimize: () => this.showPip(),
    end: () => this.endActiveCall(),
  })
  private peer: RTCPeerConnection | null = null
  /** Milliseconds. */
  private startedAt: number | null = null
  /** The tone for it came when the person pressed "Accept". */
  private hasChimed = false
  /** What the bubble shows, in short: it is told only of changes. */
  private bubble = ''
  /** The call whose end the service knows from a page that was closed. */
  private signalled: CallId | null = null
  private letGo: (() => void)[] = []

  constructor() {
    const tones = () => window.CallSoundManager
    const host: CallHost = {
      record: this.record,
      connection: () => this.socket,
      photo: address => CallManager._resolveAvatarUrl(address) ?? '',
      openMedia: () => new MediaAttempt(),
      openPeer: () => {
        this.peer = new RTCPeerConnection({ iceServers: iceServers() })
        return preferSharp(this.peer)
      },
      sounds: {
        playOutgoing: () => tones()?.playOutgoingRing(),
        playConnected: () => this.hasChimed || tones()?.playConnected(),
        playEnded: () => tones()?.playEnded(),
        // The chime of an answer is short, and ends by itself.
        stopAll: () => this.hasChimed || tones()?.stopAll(),
      },
      ring: call => this.ringScreen.show(call),
      stopRinging: () => {
        this.ringScreen.hide()
        tones()?.stopAll()
      },
      keepOn() {},
      tell: outcome => this.tell(outcome),
      giveUp: (end, line) => line.say('end_call', end),
      ringsAlways: true,
      needsOffer: true,
    }
    this.calls = new Calls(host)
  }

  /** As it may stand in a style. */
  static _resolveAvatarUrl(address: unknown): string | null {
    return avatarAddress(address)
  }

  initialize(connection: Connection | null) {
    if (this.isInitialized) return console.warn('CallManager already initialized')
    this.isInitialized = true
    this.socket = connection
    const onPageHide = ({ persisted }: PageTransitionEvent) => {
      // The browser keeps the page as it is, and may bring it back.
      if (!persisted) this._signalActiveCallEndOnUnload(storedToken())
    }
    // Whatever leads away from this window ends the call: the browser asks first.
    const onBeforeUnload = (event: Event) => this.isInActiveCall() && event.preventDefault()
    window.addEventListener('pagehide', onPageHide)
    window.addEventListener('beforeunload', onBeforeUnload)
    this.letGo = [
      () => window.removeEventListener('beforeunload', onBeforeUnload),
      () => window.removeEventListener('pagehide', onPageHide),
      beforeSessionEnd(token => {
        this._signalActiveCallEndOnUnload(token)
        this.calls.dispose()
      }),
    ]
    if (connection) this.letGo.push(listen(connection, this.listeners()))
  }

  private listeners(): Listeners {
    const { events } = this.calls
    /** The end of any call silences whatever rings. */
    const thenHush =
      <Notice>(tell: (notice: Notice) => void) =>
      (notice: Notice) => {
        tell(notice)
        this.calls.hush()
      }
    return {
      ...events,
      incoming_call: call => this.handleIncomingCall(call),
      call_ended: thenHush(events.call_ended),
      call_timeout: thenHush(events.call_timeout),
      call_rejected: thenHush(rejection => this.refuse(rejection)),
    }
  }

  /** Whoever calls without a name has one on every screen. */
  handleIncomingCall(call: IncomingCall & { callerName?: string }) {
    const caller_name = call.caller_name || call.callerName || 'Incoming Call'
    this.calls.events.incoming_call({ ...call, caller_name })
  }

  private refuse(rejection: CallRejection) {
    const about = this.about()
    this.calls.events.call_rejected(rejection)
    if (!this.record.giftRequired) return
    this.record.giftRequired = null
    this.tell({ kind: 'refused', rejection }, about)
  }

  private callee: Callee = { userId: 0, profileSecureId: '', nickname: '', profileImage: '' }
  private callType: CallType = 'video'
  private about = () => ({ callee: this.callee, callType: this.callType })
  private tell(outcome: CallOutcome, about = this.about()) {
    window.MessagesCallDebug?.('[calls]', outcome)
    const news = new CustomEvent('call-outcome', { detail: { outcome, ...about }, cancelable: true })
    if (window.dispatchEvent(news)) tellOutcome(outcome)
  }

  get currentIncomingCall(): IncomingCall | null {
    return this.record.incomingCallData
  }

  _isMessagesPage = () => location.pathname.includes('/messages')

  private answer() {
    if (this.currentIncomingCall) return this.acceptCall()
    useToast().show('Call could not be started. Please try again.', 'error')
  }

  async acceptCall() {
    const call = this.currentIncomingCall
    if (!call || !this.socket) return useToast().show('No active call to accept', 'error')
    const isFree = !this.isInActiveCall()
    const accepted = this.calls.accept()
    if (!isFree) return
    this.hasChimed = true
    void window.CallSoundManager?.playConnected()
    await accepted
    if (!isSameCall(call.call_id, this.record.callId) || !this._isMessagesPage()) return
    const detail = {
      callId: call.call_id,
      callType: call.call_type,
      callerId: call.caller_id,
      callerProfileSecureId: call.caller_profile_secure_id || null,
      callerName: call.caller_name,
      callerAvatar: call.caller_avatar || null,
    }
    window.dispatchEvent(new CustomEvent('call-accepted', { detail }))
  }

  rejectCall() {
    this.calls.decline()
  }

  placeCall(userId: number, type: CallType, callee: Parameters<Calls['place']>[2] = {}) {
    this.callType = type
    this.callee = {
      userId,
      profileSecureId: callee.profileSecureId ?? '',
      nickname: callee.name ?? '',
      profileImage: callee.avatar ?? '',
    }
    return this.calls.place(userId, type, callee)
  }

  /** Also while it is being placed or answered. */
  isInActiveCall = () => this.record.callState !== 'idle'
  isInActiveMinimizedCall = () => this.isInActiveCall() && this.record.isMinimized

  getActiveCall(): ActiveCall | null {
    const { record } = this
    if (!this.isInActiveCall()) return null
    return { ...record, callType: record.callType ?? 'video', callStartTime: this.startedAt }
  }

  toggleMute() {
    this.calls.toggleMute()
  }

  showPip() {
    // Without the bubble, nobody could come back to the call.
    if (this.isInActiveCall() && window.VideoCallPip) this.record.isMinimized = true
  }
  showActiveCallOverlay() {
    this.record.isMinimized = false
  }

  endActiveCall({ toast = true } = {}) {
    if (toast) this.calls.end()
    else if (this.isInActiveCall() || this.record.isAsking) this.calls.hangUp()
  }

  showGiftUnlockModal = showGiftUnlockModal

  /** Brings the screen and the bubble in line with the call. */
  private show() {
    const { record } = this
    if (record.callState === 'idle') {
      this.startedAt = this.peer = null
      this.hasChimed = false
    } else if (record.callState === 'connected') this.startedAt ??= Date.now()
    const call = this.getActiveCall()
    if (!call) this.screen.remove()
    else if (call.isMinimized) this.screen.hide()
    else this.screen.show(record, this.startedAt)
    this.showBubble(call?.isMinimized ? call : null)
  }

  private showBubble(call: ActiveCall | null) {
    const { isPeerCameraOff, connectionQuality } = this.record
    // A video without a picture would not play its sound either.
    const callType = isPeerCameraOff || !call?.remoteStream ? 'audio' : call.callType
    const bubble = call ? [callType, call.remoteStream?.id, call.callStartTime].join() : ''
    if (bubble === this.bubble) return
    this.bubble = bubble
    if (!call) return window.VideoCallPip?.hide()
    const name = call.peerName || 'Call'
    void window.VideoCallPip?.show({
      ...call,
      callType,
      peerName: call.callStartTime ? name : `Calling ${name}...`,
      peerConnection: this.peer,
      connectionQuality,
      onMaximize: () => this.showActiveCallOverlay(),
      onEnd: () => this.endActiveCall(),
    })
  }

  /** Tells the service, and nothing else: closing a page must not be held up. */
  _signalActiveCallEndOnUnload(accessToken: string | null) {
    const { ending } = this.calls
    if (!ending || isSameCall(ending.call_id, this.signalled)) return
    this.signalled = ending.call_id
    if (accessToken) sendEndBeacon(ending, accessToken)
    this.socket?.emit('end_call', ending)
  }

  /** No camera stays on: whoever comes next has calls of their own. */
  destroy() {
    this._signalActiveCallEndOnUnload(storedToken())
    for (const end of this.letGo.splice(0)) end()
    this.calls.dispose()
    this.screen.remove()
    this.showBubble(null)
    this.isInitialized = false
  }
}

/** Bits per second. */
const PICTURE = 2_500_000

/** A slow line costs pictures a second rather than their sharpness. */
function preferSharp(peer: RTCPeerConnection): RTCPeerConnection {
  const addTrack = peer.addTrack.bind(peer)
  peer.addTrack = (track, ...streams) => {
    const sender = addTrack(track, ...streams)
    if (track.kind === 'video') void tune(sender)
    return sender
  }
  return peer
}
async function tune(sender: RTCRtpSender) {
  try {
    const settings = sender.getParameters()
    if (!settings.encodings?.length) settings.encodings = [{}]
    settings.encodings[0]!.maxBitrate = PICTURE
    settings.degradationPreference = 'maintain-resolution'
    await sender.setParameters(settings)
  } catch {} // Some browsers know neither.
}
