import { type Attempt, currentAttempt } from './attempt.ts'
import { isConnected, renewLine, tellSignal } from './line.ts'
import { call } from './state.ts'

/** All in milliseconds. A browser itself takes five seconds to notice that nothing comes any more. */
const SILENT_AFTER = 1500
const RENEW_AFTER = 4000
/** A new way needs this long to be found, before yet another one is looked for. */
const PATIENCE = 5000

/** What is known of the way between the two sides. */
interface Link {
  attempt: Attempt
  /** Changes with every bit of sound that arrives. */
  mark: string
  heardAt: number
  /** Silence tells something only where sound was noticed before. */
  isAudible: boolean
  offeredAt?: number
  hasRenewed?: boolean
}
let link: Link | undefined

function listen(attempt: Attempt, peer: RTCPeerConnection): Link {
  const sources = peer.getReceivers().map(receiver => receiver.getSynchronizationSources()[0]?.timestamp)
  const mark = sources.join()
  if (link?.attempt !== attempt) link = { attempt, mark, heardAt: Date.now(), isAudible: false }
  else if (mark !== link.mark) Object.assign(link, { mark, heardAt: Date.now(), isAudible: true })
  return link
}

/**
 * Looks once a second whether the two sides still hear each other, and finds them a new way when they don't, say
 * after a change of network. Only the caller offers one, so that two offers don't meet.
 */
export async function tendLink(): Promise<void> {
  const attempt = currentAttempt()
  const peer = attempt?.peer
  if (!peer || !attempt.hasLinked) return
  const now = Date.now()
  const state = listen(attempt, peer)
  const silence = now - state.heardAt
  if (peer.connectionState === 'connected' && !(state.isAudible && silence > SILENT_AFTER)) {
    state.offeredAt = undefined
    state.hasRenewed = false
    return
  }
  if (!isConnected()) return
  // After a change of network, the connection to the backend may be dead without anybody knowing.
  if (silence > RENEW_AFTER && !state.hasRenewed) {
    state.hasRenewed = true
    return renewLine()
  }
  if (!attempt.isCaller) return
  try {
    if (peer.signalingState === 'stable' && now - (state.offeredAt ?? 0) > PATIENCE) {
      state.offeredAt = now
      await peer.setLocalDescription(await peer.createOffer({ iceRestart: true }))
    }
    // Said again until it is answered: it may have been lost on either side.
    if (peer.signalingState === 'have-local-offer' && attempt.media.current && call.callId !== null)
      tellSignal(call.callId, 'offer', peer.localDescription!)
  } catch (error) {
    console.warn('[useCall] Restarting the link failed:', error)
  }
}
