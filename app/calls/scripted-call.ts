/*
 * Stands in for the browser and the connection so that call code can run in a test step by step.
 * The scripted peer keeps just enough state for signalling decisions and records what is applied
 * to it. The scripted line logs what is sent and hands it out as short strings, while the scripted
 * devices grant or hold back microphone and camera requests. A test drives all of them by hand: it
 * enters connection states, finds candidates, gives or refuses media, then looks at the records.
 */
import { vi } from 'vitest'
import type { CallSignal } from '#core/records/calls.ts'
import { scriptedConnection } from '../realtime/scripted-connection.ts'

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
  addTrack() {}
  createOffer = vi.fn(async () => ({ type: 'offer', sdp: 'own' }))
  createAnswer = async () => ({ type: 'answer', sdp: 'own' })
  /**
   * An offer leaves the peer waiting for an answer and anything else makes it stable again, so
   * code that checks signalingState before applying a description takes its real branches.
   */
  async setLocalDescription(description: RTCSessionDescriptionInit) {
    this.localDescription = description
    this.signalingState = description.type === 'offer' ? 'have-local-offer' : 'stable'
  }
  async setRemoteDescription(description: RTCSessionDescriptionInit) {
    this.remoteDescription = description
    // Descriptions are logged by type and candidates by their text, so an offer followed by
    // candidate "a" reads as ["offer", "a"].
    this.applied.push(description.type)
    this.signalingState = description.type === 'offer' ? 'have-remote-offer' : 'stable'
  }
  async addIceCandidate({ candidate }: RTCIceCandidateInit) {
    this.applied.push(candidate)
  }
  /**
   * Reads heard at each call, so a test raises it between two looks to pass for arriving sound.
   */
  getReceivers = () => [{ getSynchronizationSources: () => [{ timestamp: this.heard }] }]
  getStats = async () => new Map()
  /**
   * Closing calls no handler, unlike enter.
   */
  close() {
    this.connectionState = 'closed'
  }

  /**
   * The state is set before the handler runs, because a handler gets no argument and has to read
   * it from the peer.
   */
  enter(state: string) {
    this.connectionState = state
    this.onconnectionstatechange?.()
  }
  find = (candidate: string) => this.onicecandidate?.({ candidate: { toJSON: () => ({ candidate }) } })
}

export const description = (type: 'offer' | 'answer') => ({ type, sdp: 'theirs' })
/**
 * With a candidate, the data is that candidate; without one, it is a description of the given
 * type. So signal(7, 'answer') carries an SDP and signal(7, 'ice-candidate', 'a') carries {
 * candidate: 'a' }.
 */
export const signal = (call_id: string | number, type: CallSignal['type'], candidate?: string) =>
  ({ call_id, type, data: candidate ? { candidate } : description(type as 'offer') }) as CallSignal

/** The connection, with everything that was sent over it, in short. */
export function scriptedLine() {
  const { connection, arrive } = scriptedConnection()
  const sent: [event: string, payload: Record<string, unknown>][] = []
  const emit = (event: string, payload: Record<string, unknown>) => void sent.push([event, payload])
  const line = Object.assign(connection, { connected: true, emit })
  // Taking empties the log, so each take shows only what was sent since the one before.
  return { line, arrive, sent, take: () => sent.splice(0).map(inShort) }
}
function inShort([event, payload]: [string, Record<string, unknown>]) {
  const { call_id, action, duration, type, data, callee_id } = payload
  const { candidate } = (data ?? {}) as RTCIceCandidateInit
  // The first detail that is present wins, and ?? lets a zero through: end_call with call_id 7 and
  // duration 0 becomes "end_call 7 0". A call without an id yet shows its callee_id instead.
  return [event, call_id ?? callee_id, action ?? duration ?? candidate ?? type]
    .filter(part => part !== undefined)
    .join(' ')
}

export interface ScriptedTrack {
  kind: string
  enabled: boolean
  readyState: 'live' | 'ended'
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
            // Stopping changes the very object that tracks holds, which is how live() notices a
            // released device.
            stop: () => Object.assign(track, { readyState: 'ended' }),
          }
          return track as unknown as ScriptedTrack
        })
        tracks.push(...own)
        const of = (kind: string) => () => own.filter(track => track.kind === kind)
        resolve({ getTracks: () => own, getAudioTracks: of('audio'), getVideoTracks: of('video') })
      }
      // Unless isAsking is set, the request is granted at once; otherwise it stays pending until
      // the test calls give or refuse on its entry.
      if (!devices.isAsking) give()
      else waiting.push({ give, refuse: name => reject(new DOMException('', name)) })
    })
  // Configurable, so that a later call can define fresh devices over these.
  Object.defineProperty(navigator, 'mediaDevices', { configurable: true, value: { getUserMedia } })
  return devices
}
