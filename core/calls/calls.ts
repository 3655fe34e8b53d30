import {
  type CallEnd,
  type CallId,
  type CallNotice,
  type CallRejection,
  type CallSignal,
  type CallType,
  type IncomingCall,
  isValidSDP,
  readIncomingCall,
} from '#core/records/calls.ts'
import { type CallerOptions, EarlyChoice } from './choice.ts'
import type { CallHost, CallOutcome } from './host.ts'
import { CallLine } from './line.ts'
import { mediaFault } from './media.ts'
import { isOngoing, isSameCall, noCall, noCalls } from './record.ts'
import { Ring } from './ring.ts'
import { Talk } from './talk.ts'
import { UnnamedCalls } from './unnamed.ts'

/** Milliseconds until somebody who calls gives up. */
const RING_FOR = 60_000

export interface CallOptions {
  name?: string
  avatar?: string
  profileSecureId?: string
  profile_secure_id?: string
}

/**
 * Voice and video calls of one person in one window: one at a time, whatever screen shows it. Made with all that
 * surrounds it, and ended as one, which forgets everything.
 */
export class Calls {
  private readonly line: CallLine
  private readonly choice: EarlyChoice
  private readonly ring: Ring
  private readonly unnamed = new UnnamedCalls()
  private talk?: Talk
  /** Calls that are over for this window. The backend may speak of one again before it knows. */
  private readonly closed = new Set<string>()

  constructor(private readonly host: CallHost) {
    this.line = new CallLine(host.connection)
    this.choice = new EarlyChoice(host)
    this.ring = new Ring(host)
  }

  /** What the connection tells, by the names of its events. */
  readonly events = {
    incoming_call: (given: IncomingCall) => this.receive(given),
    webrtc_signal: (signal: CallSignal) => this.receiveSignal(signal),
    call_ringing: ({ call_id }: CallNotice) => this.name(call_id),
    call_rejected: (rejection: CallRejection) => this.refuse(rejection),

    /** Answered, which isn't connected yet. */
    call_accepted: ({ call_id }: CallNotice) => {
      const { record } = this.host
      if (record.callState !== 'ringing-out' || !this.isCurrent(call_id)) return
      record.callState = 'ringing-in'
      this.talk?.awaitLink()
    },
    call_started: ({ call_id }: CallNotice) => {
      const { record } = this.host
      // Before the call has an id here, it can only be this one.
      if (record.callState === 'ringing-out' && record.callId === null) this.name(call_id)
      if (!this.isCurrent(call_id)) return
      // Nobody may have said before that it is answered.
      if (record.callState === 'ringing-out') this.talk?.awaitLink()
      this.talk?.connect()
    },

    call_ended: ({ call_id }: CallNotice) => {
      this.choice.hearEnd(call_id)
      if (this.ring.is(call_id)) return this.endRing('cancelled')
      if (!this.isCurrent(call_id)) return
      const { peerName: name } = this.host.record
      this.finish()
      this.host.tell({ kind: 'left', name })
    },
    call_timeout: ({ call_id }: CallNotice) => {
      this.choice.hearEnd(call_id)
      if (this.ring.is(call_id)) this.endRing('missed')
      else if (this.isCurrent(call_id) && this.talk?.isAnswering) this.finish()
    },
    call_answered_elsewhere: ({ call_id }: CallNotice) => {
      this.choice.hearEnd(call_id)
      if (this.ring.is(call_id)) return this.endRing('elsewhere')
      if (!this.isCurrent(call_id) || !this.talk?.isAnswering) return
      const { peerName: name } = this.host.record
      this.finish()
      this.host.tell({ kind: 'elsewhere', name })
    },

    disconnect: () => this.loseUnnamed(),
    connect: () => {
      this.line.sayWaiting()
      void this.talk?.tend()
    },
  }

  private isCurrent(id: unknown): boolean {
    const { callState, callId } = this.host.record
    return callState !== 'idle' && isSameCall(id, callId)
  }
  isOver(id: unknown): boolean {
    return this.closed.has(String(id))
  }

  private begin(isCaller: boolean, said: CallSignal[] = []): Talk {
    this.talk?.end()
    this.talk = new Talk(this.host, this.line, isCaller, said, wasConnected => this.lose(wasConnected))
    return this.talk
  }

  async place(
    peerId: number | string,
    callType: CallType = 'video',
    callee: CallOptions = {},
  ): Promise<void> {
    const { record, sounds, tell, photo } = this.host
    if (isOngoing(record)) return
    if (!this.line.isConnected) return tell({ kind: 'offline' })
    const talk = this.begin(true)
    Object.assign(record, {
      isAsking: true,
      callType,
      peerName: callee.name ?? '',
      peerAvatar: photo(callee.avatar),
      peerSecureId: callee.profileSecureId || callee.profile_secure_id || '',
    })
    try {
      const peer = await talk.open(callType)
      if (!peer) return
      const callee_id = Number.parseInt(String(peerId), 10)
      if (!callee_id) throw new Error(`Nobody has the id "${peerId}"`)
      Object.assign(record, { peerId: callee_id, callState: 'ringing-out', isAsking: false })
      void sounds.playOutgoing()
      talk.limit.start(RING_FOR, () => {
        record.callEndReason = 'no_answer'
        this.hangUp()
        tell({ kind: 'unanswered' })
      })
      await peer.setLocalDescription(await peer.createOffer())
      if (!talk.isOn) return
      const isAsked = this.line.initiate({ callee_id, call_type: callType, offer: peer.localDescription! })
      if (isAsked) this.unnamed.add(talk)
      else {
        this.finish()
        tell({ kind: 'offline' })
      }
    } catch (error) {
      this.fail(talk, { kind: 'failed', error, callType, isCaller: true })
    }
  }
  private fail(talk: Talk, outcome: Extract<CallOutcome, { kind: 'failed' }>) {
    if (!talk.isOn) return
    console.warn(`[useCall] ${outcome.isCaller ? 'Placing' : 'Accepting'} the call failed:`, outcome.error)
    // A caller whose call couldn't be answered here may still reach another device.
    if (talk.isAnswering) this.finish(!mediaFault(outcome.error))
    else this.hangUp()
    this.host.tell(outcome)
  }

  private name(call_id: CallId) {
    const talk = this.isOver(call_id) ? undefined : this.unnamed.take()
    if (!talk) return
    if (!talk.isOn) {
      this.closed.add(String(call_id))
      return this.line.say('end_call', { call_id, duration: 0 })
    }
    this.host.record.callId = call_id
    void talk.startSignalling(call_id)
  }
  /** The backend's answer got lost with the connection, so nobody knows whether it rings over there. */
  private loseUnnamed() {
    if (!this.unnamed.drop()) return
    this.finish()
    this.host.tell({ kind: 'offline' })
  }

  private refuse(rejection: CallRejection) {
    const { record, tell } = this.host
    const { call_id } = rejection
    if (!isSameCall(call_id, record.callId)) {
      // The refusal of a call that was never named, and may have been given up.
      if (this.isOver(call_id) || !this.unnamed.take()?.isOn) return
    }
    const { callType, peerId: calleeId, peerName, peerAvatar: avatar, peerSecureId: profileSecureId } = record
    this.finish(false)
    if (rejection.reason !== 'gift_required') return tell({ kind: 'refused', rejection })
    record.giftRequired = {
      minCents: rejection.call_gift_min_cents || 1000,
      callType: callType ?? 'video',
      calleeId,
      name: peerName || rejection.callee_name || '',
      avatar,
      profileSecureId,
    }
  }

  /** A call needn't ring when it rings already, is over, or, for most hosts, another one goes on. */
  private receive(given: IncomingCall) {
    const incoming = readIncomingCall({ ...given })
    const { record, photo } = this.host
    const { call_id } = incoming
    const isFree = record.callState === 'idle'
    if (!isFree && (!this.host.ringsAlways || this.isCurrent(call_id))) return
    if (this.isOver(call_id) || this.ring.is(call_id)) return
    this.closeRing()
    // The person was about to call somebody, and is still being asked for the microphone.
    if (isFree) this.talk?.end()
    this.ring.show({ ...incoming, caller_avatar: photo(incoming.caller_avatar) })
    const chosen = this.choice.take(call_id)
    if (chosen === 'answer') void this.accept()
    else if (chosen === 'decline') this.decline()
    else this.ring.start(() => this.endRing('missed'))
  }
  /** The ring ended without the person here. */
  private endRing(kind: 'missed' | 'cancelled' | 'elsewhere') {
    const name = this.closeRing()?.caller_name ?? ''
    this.host.tell({ kind, name })
  }
  private closeRing() {
    const incoming = this.ring.take()?.incoming
    if (incoming) this.closed.add(String(incoming.call_id))
    return incoming
  }

  /** Nobody here hears it any more; nothing is said to the caller, who may ring again. */
  hush(): void {
    this.ring.take()
  }

  async accept(): Promise<void> {
    // One call at a time: the other one goes on.
    if (this.host.record.callState !== 'idle') return this.decline()
    const ringing = this.ring.take()
    if (!ringing) return
    const { incoming } = ringing
    const { call_id, call_type, offer } = incoming
    const talk = this.begin(false, ringing.said)
    Object.assign(this.host.record, {
      callType: call_type,
      callId: call_id,
      peerId: incoming.caller_id,
      peerName: incoming.caller_name,
      peerAvatar: incoming.caller_avatar,
      peerSecureId: incoming.caller_profile_secure_id,
      callState: 'ringing-in',
      isPreparingMedia: true,
    })
    try {
      const peer = await talk.open(call_type)
      if (!peer) return
      if (offer || this.host.needsOffer) {
        if (!isValidSDP(offer)) throw new Error('Invalid offer SDP received')
        await peer.setRemoteDescription(offer)
        await peer.setLocalDescription(await peer.createAnswer())
        if (!talk.isOn) return
      }
      talk.isAnswering = false
      this.line.say('answer_call', { call_id, action: 'accept' })
      talk.awaitLink()
      if (offer) this.line.signal(call_id, 'answer', peer.localDescription!)
      // The offer may have come as a signal, too.
      await talk.startSignalling(call_id)
    } catch (error) {
      const isWaiting = talk.isOn && talk.isAnswering
      this.fail(talk, { kind: 'failed', error, callType: call_type, isCaller: false })
      // The caller hears it ring on. Once the camera is allowed, the call can still be taken.
      if (isWaiting && mediaFault(error)) {
        this.closed.delete(String(call_id))
        this.ring.show(incoming, ringing.said)
        this.ring.start(() => this.endRing('missed'))
      }
    }
  }

  decline(): void {
    const incoming = this.closeRing()
    if (incoming) this.line.say('answer_call', { call_id: incoming.call_id, action: 'reject' })
    else void this.host.sounds.stopAll()
  }

  /** For an answer or a decline that was chosen outside the app's screens. The call itself may have yet to arrive. */
  choose(callId: CallId, choice: string, caller: CallerOptions = {}): void {
    if (!callId || (choice !== 'answer' && choice !== 'decline')) return
    if (isSameCall(callId, this.host.record.callId)) return
    if (!this.ring.is(callId)) this.choice.keep(callId, choice, caller)
    else if (choice === 'answer') void this.accept()
    else this.decline()
  }
  cancelChoice(): void {
    this.choice.cancel()
  }

  /** A signal of any other call is dropped: its sender would get the picture of somebody who never answered them. */
  receiveSignal(signal: CallSignal): void {
    if (this.ring.is(signal?.call_id)) this.ring.hear(signal)
    else if (this.isCurrent(signal?.call_id)) this.talk?.signals.receive(signal)
  }

  toggleMute(): void {
    this.talk?.toggleMute()
  }
  toggleCamera(): void {
    this.talk?.toggleCamera()
  }
  async flipCamera(): Promise<void> {
    await this.talk?.flipCamera()
  }

  /** What the other side has to be told, if it knows of the call at all. */
  get ending(): CallEnd | undefined {
    const { callState, callId: call_id } = this.host.record
    const isKnown = callState !== 'idle' && call_id !== null
    return isKnown ? { call_id, duration: this.talk?.duration ?? 0 } : undefined
  }
  hangUp(withSound = true): void {
    const { ending } = this
    if (ending) this.line.say('end_call', ending)
    this.finish(withSound)
  }
  /** The person here ends it. */
  end(): void {
    const { record, tell } = this.host
    if (record.callState === 'idle' && !record.isAsking) return
    record.callEndReason = 'ended'
    this.hangUp()
    tell({ kind: 'ended' })
  }
  private lose(wasConnected: boolean) {
    const { ending } = this
    this.host.record.callEndReason = 'ended'
    this.finish()
    if (ending) this.host.giveUp(ending, this.line)
    this.host.tell({ kind: 'lost', wasConnected })
  }

  /**
   * Ends everything that belongs to the call, whatever its state. The other side is not told. Whoever rings during a
   * call can still be answered after it.
   */
  finish(withSound = true): void {
    const { record, sounds } = this.host
    const { callState, callId } = record
    if (callState === 'idle') this.closeRing()
    this.choice.stopWaiting()
    void sounds.stopAll()
    if (callState !== 'idle' && withSound) void sounds.playEnded()
    this.talk?.end()
    this.talk = undefined
    this.line.dropWaiting()
    if (callId !== null) this.closed.add(String(callId))
    Object.assign(record, noCall(), { incomingCallData: record.incomingCallData })
  }

  /** For good: whoever comes next has calls of their own. */
  dispose(): void {
    this.finish(false)
    this.closeRing()
    Object.assign(this.host.record, noCalls())
  }
}
