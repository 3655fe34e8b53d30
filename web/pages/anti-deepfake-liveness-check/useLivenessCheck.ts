/*
 * Leads a face check from consent through camera and session to a stream of frames, until the
 * backend reports a pass or the deadline ends it. Each run has its own `MediaAttempt`, which the
 * steps receive as `mine` and look at after waiting: once it is no longer current, they stop
 * without touching the shared state. `endAttempt` releases what a run holds, `resetLivenessCheck`
 * also returns the page to its start, and `giveUp` tells the person why. A pass is stored for the
 * tab before the page moves on.
 */
import { nextTick, ref, shallowRef, useTemplateRef } from 'vue'
import { cameraFrame } from '#core/page/camera-frame.ts'
import { MediaAttempt } from '#core/page/media.ts'
import type { LivenessFrameResult } from '#core/records/verification.ts'
import { verificationTabKeys } from '#core/storage/verification.ts'
import { announceFaceCheck, sendFrame, startFaceCheck } from '#core/verification/api.ts'
import { hasFaceConsent } from '#core/verification/own-consent.ts'
import { useToast } from '#ui/useToast.ts'
import { useReturn } from '#web/frame/useReturn.ts'
import { direct } from '#web/http/direct.ts'
import { goTo } from '#web/navigation/go-to.ts'
import { storedToken } from '#web/session/tokens.ts'
import { isCameraRefused, videoHas } from '#web/verification/camera.ts'
import { readEntry } from '#web/verification/entry.ts'
import { goOn } from '#web/verification/leave.ts'
import { play } from '#web/verification/play.ts'
import { pause, useVisitEnd } from '#web/verification/visit.ts'
import { useScanningEffect } from './useScanningEffect.ts'

/** Milliseconds between two frames, and until a check without a pass ends. */
const FRAME_EVERY = 500
const DEADLINE = 30_000
/** Of the frames that are sent. */
const PICTURE = { width: 1280, height: 720, quality: 0.8 }
const CAMERA: MediaStreamConstraints = {
  video: { facingMode: 'user', width: { ideal: 1280 }, height: { ideal: 720 } },
}
const CAMERA_NEEDED =
  'Camera access is required for liveness verification. Please allow camera access in your device settings.'

export type Stage = 'ready' | 'starting' | 'open' | 'analysing' | 'passed'

/** The face check of the site: the camera's frames go to the backend, which alone says who passes. */
export function useLivenessCheck() {
  const { show, clear } = useToast()
  const entry = readEntry()
  const stage = ref<Stage>('ready')
  const isVerifying = ref(false)
  const needsConsent = ref(false)
  const blinkDetected = ref(false)
  const headTiltDetected = ref(false)
  const cameraStream = shallowRef<MediaStream | null>(null)
  const video = useTemplateRef<HTMLVideoElement>('video')
  const { addScanningEffect, endScanningEffect, ...effect } = useScanningEffect(
    () => blinkDetected.value && headTiltDetected.value,
  )

  // Set before the first frame is sent and kept after the attempt ends, because the pass still has
  // to store it.
  let livenessSession: string | null = null
  /** What runs now. Replies to an earlier one come too late. */
  let attempt = new MediaAttempt()
  let frames: ReturnType<typeof setInterval> | undefined
  let deadline: ReturnType<typeof setTimeout> | undefined

  // Can be called at any stage, even before a check has begun: clearing a timer that was never set
  // does nothing.
  function endAttempt() {
    clearInterval(frames)
    clearTimeout(deadline)
    endScanningEffect()
    attempt.end()
    cameraStream.value = null
  }
  function resetLivenessCheck() {
    endAttempt()
    isVerifying.value = blinkDetected.value = headTiltDetected.value = false
    stage.value = 'ready'
  }
  /** Nothing more comes of this attempt. */
  function giveUp(text: string, type: 'error' | 'warning' = 'error') {
    resetLivenessCheck()
    show(text, type)
  }

  async function startLivenessCheck() {
    if (isVerifying.value) return
    clear()
    // Set before the first `await`, so a second click in the meantime finds it and returns.
    isVerifying.value = true
    stage.value = 'starting'
    attempt = new MediaAttempt()
    // `attempt` may point to a newer run after an `await`; this constant keeps the run that the
    // call belongs to.
    const mine = attempt
    const mayLook = await hasFaceConsent()
    if (!mine.current) return
    needsConsent.value = !mayLook
    // Without consent the page goes back to `ready` and `needsConsent` stays set; `goOnAgreed`
    // clears it and starts over.
    if (!mayLook) return resetLivenessCheck()
    if (storedToken()) announceFaceCheck(direct)
    const isRefused = await isCameraRefused()
    if (!mine.current) return
    if (isRefused) return giveUp(CAMERA_NEEDED)
    try {
      const stream = await mine.request(CAMERA)
      if (!stream) return
      cameraStream.value = stream
      // Vue needs a tick to hand the new stream to the template; only then can the video element
      // get its metadata.
      await nextTick()
      await videoHas(video.value!, 'metadata')
    } catch (error) {
      console.warn('[Liveness] No camera:', error)
      // A failure after the run was ended is only logged, since a message would disturb whatever
      // came next.
      if (mine.current) giveUp(CAMERA_NEEDED)
      return
    }
    if (!mine.current) return
    stage.value = 'open'
    void play('playNotification')
    await initializeLivenessSession(mine)
  }

  async function initializeLivenessSession(mine: MediaAttempt) {
    try {
      // An empty setting becomes undefined, so that it counts as no choice of provider.
      const id = await startFaceCheck(window.AppConfig?.LIVENESS_PROVIDER || undefined)
      if (!mine.current) return
      livenessSession = id
    } catch (error) {
      console.warn('[Liveness] No session:', error)
      if (mine.current) giveUp('The check could not be started. Please try again.')
      return
    }
    performLivenessCheck(mine)
  }

  function performLivenessCheck(mine: MediaAttempt) {
    stage.value = 'analysing'
    addScanningEffect()
    void play('playProcessing')
    // Frames go out on the clock without waiting for replies, so several can be under way at once
    // and be answered in any order.
    frames = setInterval(() => void analyze(mine), FRAME_EVERY)
    deadline = setTimeout(() => giveUp('Liveness check timed out. Please try again.', 'warning'), DEADLINE)
  }

  async function analyze(mine: MediaAttempt) {
    try {
      const frame = video.value && cameraFrame(video.value, PICTURE)
      // Without a picture this turn is skipped, and the timer tries again 500 milliseconds later.
      if (!frame) return
      const reply = await sendFrame(livenessSession!, frame, Date.now())
      if (!mine.current) return
      if (reply.blink_detected) updateBlinkIndicator()
      if (reply.head_tilt_detected) updateHeadTiltIndicator()
      // Only this field decides. Blink and head tilt light up their rows and feed the scanning
      // effect, but both together are no pass.
      if (reply.liveness_passed) await completeLivenessCheck(reply)
    } catch (error) {
      // The next frame may fare better.
      console.warn('[Liveness] A frame was lost:', error)
    }
  }

  function updateBlinkIndicator() {
    // Looked at before it is set, so the sound plays at the first sighting and not with each
    // further frame.
    if (!blinkDetected.value) void play('playSuccess')
    blinkDetected.value = true
  }
  function updateHeadTiltIndicator() {
    if (!headTiltDetected.value) void play('playSuccess')
    headTiltDetected.value = true
  }

  async function completeLivenessCheck({ score }: Partial<LivenessFrameResult>) {
    stage.value = 'passed'
    setTimeout(() => void play('playSuccess'), 200)
    try {
      // Comes before anything is stored or awaited: replies to frames still under way then find
      // their attempt ended, and the pass is completed once.
      endAttempt()
      const { facePassed, faceScore, faceSession, justVerified } = verificationTabKeys
      sessionStorage.setItem(facePassed, 'true')
      // Compared with undefined and null rather than for truth, so a score of 0 is stored as `0`.
      if (score !== undefined && score !== null) sessionStorage.setItem(faceScore, String(score))
      sessionStorage.setItem(faceSession, livenessSession!)
      await pause(500)
      // The next page shows what the check has changed.
      window.ProfileCache?.clearCache()
      // Left out when the person returns to the page that sent them here.
      if (!entry.safeReturnTo) sessionStorage.setItem(justVerified, '1')
      goOn(entry, goToIdScan)
    } catch (error) {
      console.error('[Liveness] Could not complete:', error)
      giveUp('Verification completed but could not be saved. Please try again.')
    }
  }

  function goOnAgreed() {
    needsConsent.value = false
    void startLivenessCheck()
  }
  const goToIdScan = () => goTo('official-identity-scan', undefined, '/register/official-identity-scan')
  // Ends a running check first, so that a late reply can't store a pass or navigate a second time.
  function skipStep() {
    endAttempt()
    goToIdScan()
  }

  // After a pass the stage stays `passed`, so the page doesn't fall back to its start while it is
  // being left. Any other stage is reset in full.
  useVisitEnd(() => (stage.value === 'passed' ? endAttempt() : resetLivenessCheck()))
  useReturn(resetLivenessCheck)

  return {
    ...entry,
    ...effect,
    stage,
    isVerifying,
    needsConsent,
    goOnAgreed,
    blinkDetected,
    headTiltDetected,
    cameraStream,
    startLivenessCheck,
    skipStep,
  }
}
