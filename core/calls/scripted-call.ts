/*
 * Plays the browser and the backend for call tests. The scripted peer keeps just enough state for
 * the call code to take its usual branches, the scripted line records what is sent and hands
 * events to the listeners, and the scripted devices give out tracks at once or on demand. Tests
 * drive all three by hand: they change a field or let an event arrive, move the fake clock on,
 * then read what was applied, sent or left live. Fake timers must be on before `settle` or `pass`
 * is used.
 */
import { vi } from 'vitest'
import type { Connection, HeardEvents, Listener } from '#core/globals/realtime.ts'
import type { CallSignal } from '#core/records/calls.ts'

/** A browser's side of a call without network, camera or microphone, for tests. */
export class ScriptedPeer {
  connectionState = 'new'
  signalingState = 'stable'
  localDescription: RTCSessionDescriptionInit | null = null
  remoteDescription: RTCSessionDescriptionInit | null = null
  onicecandidate?: (event: { candidate: { toJSON(): RTCIceCandidateInit } }) => void
  onconnectionstatechange?: () => void
  /** What was applied of the other side, in order. */
  applied: unknown[] = []
  /** Changes as long as sound arrives. */
  heard = 0
  /** Pictures that came in. */
  frames = 0
  /** What is sent of each kind. */
  sending: Record<string, MediaStreamTrack | null> = {}
  addTrack(track: MediaStreamTrack) {
    this.sending[track.kind] = track
    // Muting the picture or flipping the camera goes through the sender, so `sending` shows what
    // the other side would get, null for nothing.
    const replaceTrack = async (next: MediaStreamTrack | null) => {
      this.sending[track.kind] = next
    }
    return { replaceTrack }
  }
  /**
   * A mock, unlike `createAnswer`, so that tests can count the offers and look for `iceRestart`.
   */
  createOffer = vi.fn(async () => ({ type: 'offer', sdp: 'own' }))
  createAnswer = async () => ({ type: 'answer', sdp: 'own' })
  async setLocalDescription(description: RTCSessionDescriptionInit) {
    this.localDescription = description
    // `Link` repeats its offer, and `Signals` accepts an answer, only in 'have-local-offer'. An
    // own answer leads back to 'stable'.
    this.signalingState = description.type === 'offer' ? 'have-local-offer' : 'stable'
  }
  async setRemoteDescription(description: RTCSessionDescriptionInit) {
    this.remoteDescription = description
    this.applied.push(description.type)
    this.signalingState = description.type === 'offer' ? 'have-remote-offer' : 'stable'
  }
  async addIceCandidate({ candidate }: RTCIceCandidateInit) {
    this.applied.push(candidate)
  }
  getReceivers = () => [
    { track: { kind: 'audio' }, getSynchronizationSources: () => [{ timestamp: this.heard }] },
    {
      track: { kind: 'video' },
      // Without a source, `Link` counts 0 for this receiver, so `heard` alone decides about
      // silence.
      getSynchronizationSources: () => [],
      getStats: async () => new Map([['in', { type: 'inbound-rtp', framesReceived: this.frames }]]),
    },
  ]
  /**
   * Empty, so `measure` finds no round trip and no loss, and `rate` keeps the grade there was.
   */
  getStats = async () => new Map()
  close() {
    this.connectionState = 'closed'
  }

  enter(state: string) {
    // Set before the handler runs, because `Talk` reads the state from the peer and not from an
    // event.
    this.connectionState = state
    this.onconnectionstatechange?.()
  }
  find = (candidate: string) => this.onicecandidate?.({ candidate: { toJSON: () => ({ candidate }) } })
}

export const description = (type: 'offer' | 'answer') => ({ type, sdp: 'theirs' })
/**
 * With a candidate the data is that candidate; without one it is a description of the given type.
 */
export const signal = (call_id: string | number, type: CallSignal['type'], candidate?: string) =>
  ({ call_id, type, data: candidate ? { candidate } : description(type as 'offer') }) as CallSignal

/**
 * Moves the clock by nothing, but lets promises that are already due run on.
 */
export const settle = () => vi.advanceTimersByTimeAsync(0)
export const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

/** The connection, with everything that was sent over it, in short. */
export function scriptedLine() {
  const heard: [event: keyof HeardEvents, listener: Listener<never>][] = []
  const sent: [event: string, payload: Record<string, unknown>][] = []
  const line: Connection = {
    connected: true,
    on: (event, listener) => heard.push([event, listener]),
    off() {},
    // Copied, so that a payload changed after sending doesn't change the record of it.
    emit: (event, payload) => void sent.push([event, { ...payload }]),
    connect() {},
    disconnect() {},
  }
  /** Payloads may lack what nobody reads, or be broken. */
  function arrive(event: keyof HeardEvents, payload?: unknown) {
    for (const [name, listener] of heard) if (name === event) listener(payload as never)
  }
  /** Somebody calls. */
  const ring = (call_id: string | number, more: object = {}) =>
    arrive('incoming_call', {
      call_id,
      caller_id: 103,
      caller_name: 'Cleo',
      call_type: 'audio',
      offer: description('offer'),
      ...more,
    })
  // Empties the list: each `take` tells only what was sent since the one before.
  return { line, arrive, ring, sent, take: () => sent.splice(0).map(inShort) }
}
function inShort([event, payload]: [string, Record<string, unknown>]) {
  const { call_id, action, duration, type, data, callee_id } = payload
  const { candidate } = (data ?? {}) as RTCIceCandidateInit
  // Gives, for example, 'end_call 7 0' or 'webrtc_signal 7 offer'. Only undefined is left out, so
  // a duration of 0 stays visible; a candidate's text goes before its type.
  return [event, call_id ?? callee_id, action ?? duration ?? candidate ?? type]
    .filter(part => part !== undefined)
    .join(' ')
}

export interface ScriptedTrack {
  kind: string
  enabled: boolean
  readyState: 'live' | 'ended'
}
function scriptedStream(tracks: ScriptedTrack[]) {
  const of = (kind: string) => () => tracks.filter(track => track.kind === kind)
  return {
    getTracks: () => [...tracks],
    getAudioTracks: of('audio'),
    getVideoTracks: of('video'),
    addTrack: (track: ScriptedTrack) => tracks.push(track),
    removeTrack: (track: ScriptedTrack) => tracks.splice(tracks.indexOf(track), 1),
  }
}

/** A microphone and a camera. `give` answers the oldest request that still waits, if `isAsking`. */
export function scriptedDevices() {
  const tracks: ScriptedTrack[] = []
  const waiting: { give: () => void; refuse: (name: string) => void }[] = []
  const devices = {
    isAsking: false,
    tracks,
    waiting,
    live: () => tracks.filter(track => track.readyState === 'live').length,
  }
  const getUserMedia = ({ audio, video }: MediaStreamConstraints) =>
    new Promise((resolve, reject) => {
      const give = () => {
        const own = [audio && 'audio', video && 'video'].filter(Boolean).map(kind => {
          const track = {
            kind,
            enabled: true,
            readyState: 'live',
            // A stopped track stays in the list and only changes its state, by which `live` finds
            // devices that were never released.
            stop: () => Object.assign(track, { readyState: 'ended' }),
          }
          return track as unknown as ScriptedTrack
        })
        // Only now do the tracks exist, so a request that still waits or was refused adds nothing
        // to `live`.
        tracks.push(...own)
        resolve(scriptedStream(own))
      }
      // Looked up at the time of the request: changing `isAsking` later doesn't settle one that
      // already waits.
      if (!devices.isAsking) give()
      else waiting.push({ give, refuse: name => reject(new DOMException('', name)) })
    })
  if (!globalThis.navigator) vi.stubGlobal('navigator', {})
  // Configurable, since defining it again for the next set of devices would throw otherwise.
  Object.defineProperty(navigator, 'mediaDevices', { configurable: true, value: { getUserMedia } })
  return devices
}
