import { useToast } from '#ui/useToast.ts'
import { keepCallGoing } from '../native/ongoing-call.ts'
import { type Attempt, currentAttempt } from './attempt.ts'
import { enterConnected } from './connected.ts'
import { cleanup } from './end.ts'
import { linkLimit, ringLimit } from './limits.ts'
import { isConnected, renewLine, tellSignal } from './line.ts'
import { tendLink } from './link.ts'
import { call } from './state.ts'

/** Milliseconds until an answered call must be connected, and until a broken one must be back. */
const LINK_WITHIN = 15_000
const BACK_WITHIN = 10_000

function iceServers(): RTCIceServer[] {
  const servers: RTCIceServer[] = __STUN_SERVERS__.map(urls => ({ urls }))
  const { TURN_URL, TURN_USERNAME = '', TURN_CREDENTIAL = '' } = window.AppConfig ?? {}
  if (TURN_URL) servers.push({ urls: TURN_URL, username: TURN_USERNAME, credential: TURN_CREDENTIAL })
  return servers
}

export function openPeer(attempt: Attempt, stream: MediaStream): RTCPeerConnection {
  // From here on, not only once connected: a phone may lock itself while it rings.
  keepCallGoing(true)
  const peer = new RTCPeerConnection({ iceServers: iceServers() })
  attempt.peer = peer
  for (const track of stream.getTracks()) peer.addTrack(track, stream)
  peer.ontrack = ({ streams, track }) => {
    call.remoteStream = streams[0] ?? new MediaStream([track])
  }
  peer.onicecandidate = ({ candidate }) => {
    if (!candidate) return
    if (call.callId === null) attempt.held.push(candidate.toJSON())
    else tellSignal(call.callId, 'ice-candidate', candidate.toJSON())
  }
  peer.onconnectionstatechange = () => follow(attempt, peer)
  return peer
}

function follow(attempt: Attempt, peer: RTCPeerConnection) {
  if (peer.connectionState === 'connected') {
    attempt.hasLinked = true
    call.isReconnecting = false
    ringLimit.stop()
    linkLimit.stop()
    enterConnected()
  } else if (peer.connectionState === 'disconnected') {
    call.isReconnecting = true
    linkLimit.start(BACK_WITHIN, giveUp)
    void tendLink()
  } else if (peer.connectionState === 'failed') giveUp()
}

/** The answer is given: from now on, the two sides look for each other. */
export const awaitLink = () => linkLimit.start(LINK_WITHIN, giveUp)

function giveUp() {
  const attempt = currentAttempt()
  if (!attempt || attempt.peer?.connectionState === 'connected') return
  call.callEndReason = 'ended'
  cleanup()
  // The service would go on thinking that the person is in this call, and tell others so.
  if (isConnected()) renewLine()
  const text = attempt.hasLinked
    ? 'Call lost — connection failed'
    : 'Call connection failed. Please try again.'
  useToast().show(text, 'error')
}
