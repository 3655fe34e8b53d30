import { onScopeDispose, readonly, ref, shallowReadonly, shallowRef, watch } from 'vue'
import { isDecided } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { MediaAttempt } from '#core/page/media.ts'
import { announceFaceCheck, readFaceVerdict, sendFrame, startFaceCheck } from '#core/verification/api.ts'
import { hasFaceConsent } from '#core/verification/own-consent.ts'
import { useScreenInFront } from '#ui/screen.ts'
import { useToast } from '#ui/useToast.ts'
import { CameraPermissionDeniedError, useCamera } from '../native/camera.ts'
import { useHaptics } from '../native/haptics.ts'
import { friendlyError } from '../session/useApi.ts'
import { whoIsHere } from '../session/who-is-here.ts'
import { type Findings, nothingSeen } from './face-progress.ts'
import { captureFrame } from './frame.ts'

/** Milliseconds between two frames, and until a check without a result ends. */
const TICK = 500
const LIMIT = 30_000
/** How often the verdict is asked for, and the milliseconds between two questions. */
const QUESTIONS = 4
const PAUSE = 1500
const CAMERA = {
  video: { facingMode: 'user', width: { ideal: 640 }, height: { ideal: 480 } },
  audio: false,
} satisfies MediaStreamConstraints

/** `camera`: it is on or about to be, and nothing is sent yet. `denied`: the person has refused the camera. */
export type FaceCheckStage = 'idle' | 'camera' | 'running' | 'judging' | 'passed' | 'failed' | 'denied'

interface Options {
  /** What the person reads when the time is up. */
  tooLate: string
  /** What the person reads when the verdict can't be had. */
  unconfirmed: (error: unknown) => string
  /** Done before the pass is shown. */
  afterPass: () => Promise<unknown>
  /** What keeps the camera from starting is felt, too. */
  feltTroubles?: boolean
}

/** A face check: the camera, the frames that go to the backend, and its verdict. All of it ends with the screen. */
export function useFaceCheck({ tooLate, unconfirmed, afterPass, feltTroubles }: Options) {
  const { notification } = useHaptics()
  const stage = ref<FaceCheckStage>('idle')
  const stream = shallowRef<MediaStream | null>(null)
  const findings = shallowRef<Findings>(nothingSeen)
  const message = ref('')
  const needsConsent = ref(false)
  /** On the way to the camera or to a new check. */
  const busy = ref(false)
  /** Shows the camera's picture, from which the frames are taken. */
  const video = shallowRef<HTMLVideoElement | null>(null)

  let attempt = new MediaAttempt()
  /** The check that runs or is judged. Answers to any other one come too late. */
  let session = ''
  let ticking: ReturnType<typeof setInterval> | undefined
  let limit: ReturnType<typeof setTimeout> | undefined

  /** Lets go of the camera and of everything under way. */
  function stop(next: FaceCheckStage = 'idle', text = '') {
    clearInterval(ticking)
    clearTimeout(limit)
    attempt.end()
    session = ''
    busy.value = false
    stream.value = null
    stage.value = next
    message.value = text
  }
  function reset() {
    stop()
    findings.value = nothingSeen
  }
  function fail(text: string) {
    void notification('error')
    stop('failed', text)
  }
  onScopeDispose(stop)
  watch(useScreenInFront(), isInFront => isInFront || stop())

  /** Something keeps the check from starting. */
  function giveUp(text: string) {
    stop()
    useToast().show(text, 'error')
    if (feltTroubles) void notification('error')
  }

  /** One start at a time. `work` ends when its attempt isn't the current one any more. */
  async function start(work: (mine: MediaAttempt) => Promise<unknown>, anew = true) {
    if (busy.value) return
    if (anew) {
      // How the last one ended stays in sight until the camera is there.
      stop(stage.value, message.value)
      findings.value = nothingSeen
      attempt = new MediaAttempt()
    }
    const mine = attempt
    busy.value = true
    await work(mine)
    if (mine.current) busy.value = false
  }

  /** Whether the camera may be asked for: the person, the phone and the web view each have a say. */
  async function mayUseCamera(mine: MediaAttempt): Promise<boolean> {
    const agreed = await hasFaceConsent()
    if (!mine.current) return false
    needsConsent.value = !agreed
    if (!agreed) return false
    const fault = await useCamera()
      .checkAndRequestCameraPermission()
      .catch((error: unknown) => error)
    if (!mine.current) return false
    if (fault instanceof CameraPermissionDeniedError) {
      void notification('error')
      stop('denied')
      return false
    }
    if (navigator.mediaDevices) return true
    giveUp('Camera is not available on this device')
    return false
  }

  async function openCamera(mine: MediaAttempt): Promise<boolean> {
    try {
      const opened = await mine.request(CAMERA)
      if (opened) stream.value = opened
      return !!opened
    } catch (error) {
      if (!['NotAllowedError', 'PermissionDeniedError'].includes((error as Error).name))
        giveUp('Could not access camera')
      else {
        stop('denied')
        if (feltTroubles) void notification('error')
      }
      return false
    }
  }

  /** Resolves to nothing when there is no new check, or nobody waits for it any more. */
  async function newSession(mine: MediaAttempt): Promise<string | undefined> {
    try {
      const id = await startFaceCheck()
      return mine.current ? id : undefined
    } catch (error) {
      if (mine.current) useToast().show(friendlyError(error, 'Failed to start verification'), 'error')
    }
  }

  function run(id: string) {
    session = id
    stage.value = 'running'
    ticking = setInterval(() => void tick(id), TICK)
    limit = setTimeout(() => fail(tooLate), LIMIT)
  }

  async function tick(id: string) {
    const frame = video.value && captureFrame(video.value)
    if (!frame) return
    const runs = () => session === id && stage.value === 'running'
    try {
      const found = await sendFrame(id, frame, Date.now())
      if (!runs()) return
      const { blink_detected, head_tilt_detected, frames_analyzed, liveness_passed } = found
      findings.value = { blink: !!blink_detected, tilt: !!head_tilt_detected, frames: frames_analyzed ?? 0 }
      if (liveness_passed) void judge(id)
    } catch (error) {
      // The next frame may fare better, unless the backend refuses the check itself.
      if (runs() && Number((error as ApiErrorShape).status) < 500)
        fail(friendlyError(error, 'Verification was interrupted. Please try again in a few minutes.'))
    }
  }

  /** Nobody should blink anew only because the network did. */
  async function verdictOn(id: string, questions = QUESTIONS): Promise<string | undefined> {
    try {
      return await readFaceVerdict(id)
    } catch (error) {
      if (questions === 1 || isDecided(error) || session !== id) throw error
      await new Promise(resolve => setTimeout(resolve, PAUSE))
      return verdictOn(id, questions - 1)
    }
  }

  async function judge(id: string) {
    void notification('success')
    stop('judging')
    session = id
    const person = whoIsHere()
    try {
      const passed = (await verdictOn(id)) === 'passed'
      // Also for somebody who has gone on: other screens show what is verified.
      if (passed && person === whoIsHere()) await afterPass()
      if (session !== id) return
      if (passed) stage.value = 'passed'
      else stop('failed', 'Liveness check did not pass. Please try again.')
    } catch (error) {
      if (session === id) stop('failed', unconfirmed(error))
    }
  }

  /** The camera alone: the check begins when the person is ready. */
  const openCameraFirst = () =>
    start(async mine => {
      if ((await mayUseCamera(mine)) && (await openCamera(mine))) stage.value = 'camera'
    })
  const begin = () =>
    start(async mine => {
      const id = await newSession(mine)
      if (id) run(id)
    }, false)

  /** All of it with one press. */
  const openAndBegin = (prepare: () => Promise<unknown>) =>
    start(async mine => {
      await prepare()
      if (!mine.current || !(await mayUseCamera(mine))) return
      announceFaceCheck()
      stage.value = 'camera'
      const id = await newSession(mine)
      if (!mine.current) return
      if (!id) stop()
      else if (await openCamera(mine)) run(id)
    })

  return {
    stage: readonly(stage),
    stream: shallowReadonly(stream),
    findings: shallowReadonly(findings),
    message: readonly(message),
    busy: readonly(busy),
    needsConsent,
    video,
    openCameraFirst,
    begin,
    openAndBegin,
    stop,
    reset,
  }
}
