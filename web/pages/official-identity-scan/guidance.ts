/*
 * Takes a reading every half second while the camera runs, shows it as guidance and sets off the
 * photo. The timer and the current reading are kept in the shared state, the counts in
 * detectionStatus. Four good readings in a row stop the timer and hand the video to
 * captureIdImage.
 */
import { play } from '#web/verification/play.ts'
import { captureIdImage } from './capture.ts'
import { simulateIdDetection } from './readings.ts'
import { detectionStatus, state } from './state.ts'
import { scanVideo } from './video.ts'

/** Milliseconds. */
const TICK = 500
/** Good readings in a row, before the photo is taken. */
const STEADY = 4

export function stopIdDetection() {
  clearInterval(state.detectionInterval)
  state.detectionInterval = undefined
}

export function startIdDetection() {
  if (!scanVideo()) return console.warn('[ID scan] There is no video to look at')
  // A timer that still runs goes first, or two would count the same frames.
  stopIdDetection()
  state.reading = { message: simulateIdDetection(0).message }
  state.detectionInterval = setInterval(analyzeFrame, TICK)
}

function analyzeFrame() {
  const video = scanVideo()
  if (!video || video.readyState < HTMLMediaElement.HAVE_CURRENT_DATA) return
  // The reading depends on this number alone. It stands still until the video has a picture, as
  // the tick returns above.
  const reading = simulateIdDetection(detectionStatus.frameCount++)
  // One reading that isn't good starts the row again: good, good, poor, good counts as 1.
  detectionStatus.stableFrames = reading.quality === 'good' ? detectionStatus.stableFrames + 1 : 0
  if (detectionStatus.stableFrames >= STEADY) {
    // Stopped before the photo, which takes longer than a tick: otherwise the next one could start
    // a second capture.
    stopIdDetection()
    void captureIdImage(video)
    return
  }
  state.reading = reading
  if (reading.firstDetection) void play('playNotification')
  else if (reading.qualityImproved) void play('playProcessing')
}
