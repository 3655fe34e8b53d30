/*
 * Makes the werift connection between this backend and one window, and carries addresses in both
 * directions. What the connection finds goes out through the callback as trickle messages marked
 * with its target, and what the window finds comes in through `reach`. Codecs are fixed here, so
 * every window negotiates from the same short list.
 */
import { type SignalTarget, TrickleRequest } from '@livekit/protocol'
import {
  RTCPeerConnection,
  RTCRtpCodecParameters,
  useAudioLevelIndication,
  useSdesMid,
  useSdesRTPStreamId,
} from 'werift'
import type { Signal } from './member.ts'
import { isHidden } from './sdp.ts'

/**
 * Sample members write the payload types 111 and 96 into their packets themselves, so sample.ts
 * has to change along with these.
 */
const codecs = {
  audio: [
    new RTCRtpCodecParameters({ mimeType: 'audio/opus', clockRate: 48_000, channels: 2, payloadType: 111 }),
  ],
  video: [
    new RTCRtpCodecParameters({
      mimeType: 'video/VP8',
      clockRate: 90_000,
      payloadType: 96,
      rtcpFeedback: [{ type: 'nack' }, { type: 'nack', parameter: 'pli' }, { type: 'goog-remb' }],
    }),
  ],
}
/**
 * `isLoud` reads the audio level; a packet without it counts as quiet.
 */
const headerExtensions = {
  audio: [useSdesMid(), useAudioLevelIndication()],
  video: [useSdesMid(), useSdesRTPStreamId()],
}

export type Tell = (message: Signal) => void

/** A connection to one window. Its addresses go there as they are found. */
export function newPeer(target: SignalTarget, tell: Tell): RTCPeerConnection {
  const peer = new RTCPeerConnection({
    codecs,
    headerExtensions,
    iceServers: [],
    iceAdditionalHostAddresses: ['127.0.0.1'],
  })
  peer.onIceCandidate.subscribe(candidate => {
    const candidateInit = JSON.stringify(candidate?.toJSON())
    if (candidate) tell({ case: 'trickle', value: new TrickleRequest({ candidateInit, target }) })
  })
  return peer
}

/** Takes an address of the window. Those that come too early are found without being told. */
export async function reach(peer: RTCPeerConnection, { candidateInit }: TrickleRequest) {
  // An address that werift refuses is dropped silently, while text that is not JSON makes the
  // promise reject.
  if (!isHidden(candidateInit)) await peer.addIceCandidate(JSON.parse(candidateInit)).catch(() => {})
}
