import { currentAttempt } from './attempt.ts'
import { busy, otherCamera } from './media.ts'
import { call } from './state.ts'

const switchTracks = (tracks: MediaStreamTrack[], on: boolean) => {
  for (const track of tracks) track.enabled = on
}

export function toggleMute(): void {
  if (!call.localStream) return
  call.isMuted = !call.isMuted
  switchTracks(call.localStream.getAudioTracks(), !call.isMuted)
}

export function toggleCamera(): void {
  if (!call.localStream) return
  call.isCameraOff = !call.isCameraOff
  switchTracks(call.localStream.getVideoTracks(), !call.isCameraOff)
}

let isFlipping = false

/** Changes between the camera that faces the person and the one on the back. */
export async function flipCamera(): Promise<void> {
  const attempt = currentAttempt()
  const { localStream } = call
  const old = localStream?.getVideoTracks()[0]
  const sender = attempt?.peer?.getSenders().find(({ track }) => track?.kind === 'video')
  if (!attempt || !localStream || !old || !sender || isFlipping) return
  isFlipping = true
  let track: MediaStreamTrack | undefined
  try {
    const from = call.isFrontCamera
    let isFront = !from
    const ask = (from: boolean) => attempt.media.request(otherCamera(from))
    const stream = await ask(from).catch(error => {
      if (!busy.includes(error?.name)) throw error
      // Some phones open one camera at a time. If it wasn't that, the first one comes back.
      old.stop()
      return ask(from).catch(() => {
        isFront = from
        return ask(!from)
      })
    })
    track = stream?.getVideoTracks()[0]
    for (const other of stream?.getTracks() ?? []) if (other !== track) other.stop()
    if (!track) return
    // Off stays off, also for what the other side sees of the new camera's first moments.
    track.enabled = !call.isCameraOff
    await sender.replaceTrack(track)
    if (!attempt.media.current) return
    track.enabled = !call.isCameraOff
    localStream.removeTrack(old)
    old.stop()
    localStream.addTrack(track)
    call.isFrontCamera = isFront
  } catch (error) {
    track?.stop()
    console.warn('[useCall] Changing the camera failed:', error)
  } finally {
    isFlipping = false
  }
}
