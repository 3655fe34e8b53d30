import { MediaAttempt } from '../native/media.ts'

/**
 * One try to speak with somebody, from the request for the microphone to the end of the call. All of it is awaited
 * step by step, and can be over after each: `media.current` tells.
 */
export interface Attempt {
  media: MediaAttempt
  isCaller: boolean
  peer?: RTCPeerConnection
  /** The first descriptions are on their way, so that signals can be applied. */
  isOpen?: boolean
  isApplying?: boolean
  /** Own candidates from before the call had an id. */
  held: RTCIceCandidateInit[]
  /** The two sides have been connected at least once. */
  hasLinked?: boolean
}

let running: Attempt | undefined

export const currentAttempt = () => running

export function beginAttempt(isCaller: boolean): Attempt {
  endAttempt()
  running = { media: new MediaAttempt(), isCaller, held: [] }
  return running
}

/** Switches camera and microphone off, also those still to come. */
export function endAttempt() {
  if (!running) return
  const { media, peer } = running
  running = undefined
  media.end()
  if (!peer) return
  peer.ontrack = peer.onicecandidate = peer.onconnectionstatechange = null
  try {
    peer.close()
  } catch (error) {
    console.warn('[useCall] Closing the peer connection failed:', error)
  }
}
