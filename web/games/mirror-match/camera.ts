import { MediaAttempt } from '#core/page/media.ts'
import { isCameraRefused, videoHas } from '#web/verification/camera.ts'
import { byId } from '../kit/dom.ts'
import { state } from './state.ts'

const CAMERA: MediaStreamConstraints = {
  audio: false,
  video: { facingMode: 'user', width: { ideal: 1280 }, height: { ideal: 720 } },
}
/** Milliseconds until a camera that was allowed has to show something. */
const LIMIT = 10_000

export const video = byId<HTMLVideoElement>('videoEl')
let attempt = new MediaAttempt()

// The mirror takes the picture's shape, which changes when a phone is turned.
video.addEventListener('resize', () => {
  const { videoWidth, videoHeight } = video
  if (videoHeight) byId('mirror').style.setProperty('--picture-ratio', String(videoWidth / videoHeight))
})

const tooLate = () =>
  new Promise<never>((_, failed) => {
    setTimeout(() => failed(new Error('It shows no picture')), LIMIT)
  })

/** True once the camera runs. A failure stays on the screen until a camera does. */
export async function initCamera(): Promise<boolean> {
  stopCamera()
  attempt = new MediaAttempt()
  const mine = attempt
  try {
    if (await isCameraRefused()) throw new Error('The phone keeps it from this page')
    const stream = await mine.request(CAMERA)
    if (!stream) return false
    state.stream = stream
    video.srcObject = stream
    await Promise.race([videoHas(video, 'metadata'), tooLate()])
  } catch (error) {
    // Whoever has left meanwhile isn't told.
    if (!mine.current) return false
    console.warn('Camera error:', error)
    stopCamera()
    byId('camFallback').classList.remove('hidden')
    return false
  }
  if (mine.current) byId('camFallback').classList.add('hidden')
  return mine.current
}

/** Also ends a question for the camera that nobody has answered yet. */
export function stopCamera() {
  attempt.end()
  state.stream = null
  video.srcObject = null
}
