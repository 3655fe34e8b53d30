/*
 * Runs a camera scan from start to end. Starting one asks for a token if none is held, gets a
 * camera stream into the shared state, waits for the picture and then hands over to the identity
 * kit or to the timed guidance. Each start makes its own MediaAttempt, which decides after the
 * waits whether the scan still counts. Resetting includes ending, and also puts the label, the
 * reading and the counters back so that a new start is accepted.
 */
import { nextTick } from 'vue'
import { MediaAttempt } from '#core/page/media.ts'
import { useToast } from '#ui/useToast.ts'
import { isCameraRefused, videoHas } from '#web/verification/camera.ts'
import { here } from '#web/verification/visit.ts'
import { startIdDetection, stopIdDetection } from './guidance.ts'
import { detectionStatus, state } from './state.ts'
import { initializeSumsub, isKitUsable, startSumsubVerification } from './vendor.ts'
import { scanVideo, stopCamera } from './video.ts'

/** Enough detail to read the small print. */
const CAMERA: MediaStreamConstraints = {
  video: {
    facingMode: 'environment',
    width: { ideal: 1920, min: 1280, max: 3840 },
    height: { ideal: 1080, min: 720, max: 2160 },
    aspectRatio: { ideal: 16 / 9 },
  },
}
/** Browsers know it, the types don't. */
type Focusing = { focusMode?: string[] }
const SHARP = { advanced: [{ focusMode: 'continuous' }] } as unknown as MediaTrackConstraints

let attempt = new MediaAttempt()

async function keepSharp(stream: MediaStream) {
  const [track] = stream.getVideoTracks()
  // Not every browser has getCapabilities; without it the list is missing and the focus stays as
  // it is.
  const { focusMode } = (track?.getCapabilities?.() ?? {}) as Focusing
  if (!focusMode?.includes('continuous')) return
  await track!.applyConstraints(SHARP).catch(error => console.warn('[ID scan] Focus:', error))
}

export async function startScan() {
  if (state.isScanning) return
  useToast().clear()
  state.isScanning = true
  state.scanLabel = 'Camera Starting...'
  attempt = new MediaAttempt()
  // A later start replaces the shared attempt, so this run keeps its own to ask about after each
  // wait.
  const mine = attempt
  const giveUp = (text: string) => {
    resetScan()
    useToast().show(text, 'error')
  }
  try {
    if (!state.sumsubAccessToken) await initializeSumsub()
    if (await here(isCameraRefused()))
      return giveUp(
        'Camera access is required for identity verification. Please allow camera access in your device settings.',
      )
    const stream = await mine.request(CAMERA)
    if (!stream) return
    state.cameraStream = stream
    await keepSharp(stream)
    // Lets Vue render with the new stream before the video element is looked up.
    await nextTick()
    state.scanLabel = 'Scanning...'
    await here(videoHas(scanVideo()!, 'data'))
    if (!mine.current) return
    if (isKitUsable()) startSumsubVerification()
    else startIdDetection()
  } catch (error) {
    console.warn('[ID scan] No camera:', error)
    // An error from an attempt that was left stays silent, because giving up would reset a newer
    // scan.
    if (mine.current) giveUp('Unable to access camera. Please ensure you have granted camera permissions.')
  }
}

/** Switches off what a scan uses; a photo that was taken or chosen stays. */
export function endScan() {
  attempt.end()
  stopIdDetection()
  stopCamera()
}

export function resetScan() {
  endScan()
  Object.assign(detectionStatus, { frameCount: 0, stableFrames: 0 })
  state.reading = null
  state.isScanning = false
  state.scanLabel = 'Start Camera'
}
