import { verificationTabKeys } from '#core/storage/verification.ts'
import { play } from '#web/verification/play.ts'
import { pause } from '#web/verification/visit.ts'
import { state } from './state.ts'
import { submitIdVerification } from './submission.ts'
import { stopCamera } from './video.ts'

/** Milliseconds to read what the pill says. */
const READ = 1500
const QUALITY = 0.95
/** Pixels of a video that doesn't tell its size. */
const WIDTH = 1920
const HEIGHT = 1080

/** The new value of each colour value. Every step is rounded as the pixels themselves are. */
const brighter = new Uint8ClampedArray(256).map((_, value) => value * 1.1).map(value => value + 5)

/** Makes pixels brighter, so that print on a document in a dim room can be read. */
export function brighten(pixels: Uint8ClampedArray) {
  for (let i = 0; i < pixels.length; i += 4)
    for (let colour = i; colour < i + 3; colour++) pixels[colour] = brighter[pixels[colour]!]!
}

function takePhoto(video: HTMLVideoElement): string {
  const canvas = document.createElement('canvas')
  const width = video.videoWidth || WIDTH
  const height = video.videoHeight || HEIGHT
  Object.assign(canvas, { width, height })
  const drawing = canvas.getContext('2d', { willReadFrequently: true })!
  drawing.imageSmoothingQuality = 'high'
  drawing.drawImage(video, 0, 0, width, height)
  const picture = drawing.getImageData(0, 0, width, height)
  brighten(picture.data)
  drawing.putImageData(picture, 0, 0)
  return canvas.toDataURL('image/jpeg', QUALITY)
}

export async function captureIdImage(video: HTMLVideoElement) {
  let photo: string
  try {
    state.reading = { capturing: true, message: 'Capturing...' }
    photo = takePhoto(video)
    state.capturedIdImage = photo
    await pause(READ)
    state.reading = { captured: true, message: 'ID Captured Successfully!' }
    sessionStorage.setItem(verificationTabKeys.idScanned, 'true')
    void play('playSuccess')
  } catch (error) {
    console.error('[ID scan] No photo:', error)
    state.reading = { error: true, message: 'Capture failed. Please try again.' }
    return
  }
  await pause(READ)
  void pause(200).then(() => play('playSuccess'))
  stopCamera()
  // Also when another one was chosen meanwhile.
  if (state.submission === 'none') state.capturedIdImage = photo
  void submitIdVerification()
}
