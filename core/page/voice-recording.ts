import { MediaAttempt } from './media.ts'

/** Why the microphone can't be recorded. */
export type RecordingObstacle =
  'no microphones here' | 'not allowed' | 'no microphone' | 'no recorder' | 'other'
export class RecordingFailed extends Error {
  constructor(readonly obstacle: RecordingObstacle) {
    super(`Voice recording: ${obstacle}`)
  }
}
export interface FinishedRecording {
  blob: Blob
  /** Seconds, with a fraction. */
  duration: number
}

const FORMATS = ['audio/webm;codecs=opus', 'audio/mp4']
/** Milliseconds of sound that a piece holds. */
const PIECE = 100

const obstacles: Record<string, RecordingObstacle> = {
  NotAllowedError: 'not allowed',
  SecurityError: 'not allowed',
  NotFoundError: 'no microphone',
  OverconstrainedError: 'no microphone',
}

/** One voice note, from the question for the microphone to the finished sound. Whoever makes it ends it. */
export class VoiceRecording {
  /** How loud each range of frequencies is now, 0 to 255. Stays empty where it can't be measured. */
  levels: Uint8Array<ArrayBuffer> = new Uint8Array()

  private readonly media = new MediaAttempt()
  private readonly meter = openMeter()
  private readonly pieces: Blob[] = []
  private recorder?: MediaRecorder
  private stopped?: Promise<unknown>
  /** Not by the phone's clock: set back meanwhile, it would make the note too short to send. */
  private startedAt?: number
  private stoppedAt?: number
  private frame = 0

  /** Resolves once it records; with false when it was ended before that. */
  async begin(): Promise<boolean> {
    try {
      const stream = await this.ask()
      if (!stream) return false
      this.record(stream)
      this.measure(stream)
      return true
    } catch (error) {
      this.end()
      throw error
    }
  }

  get duration(): number {
    return this.startedAt === undefined ? 0 : ((this.stoppedAt ?? performance.now()) - this.startedAt) / 1000
  }

  /** Ends it, and gives what was recorded, once. */
  async finish(): Promise<FinishedRecording | undefined> {
    const { duration, recorder } = this
    // A call may have ended it before.
    if (recorder && recorder.state !== 'inactive') recorder.stop()
    await this.stopped
    const pieces = this.pieces.splice(0)
    this.end()
    if (pieces.length)
      return { blob: new Blob(pieces, { type: recorder!.mimeType || 'audio/webm' }), duration }
  }

  /** Nothing is recorded any more, and the microphone is free. `finish` still gives what was recorded until then. */
  end(): void {
    cancelAnimationFrame(this.frame)
    if (this.recorder && this.recorder.state !== 'inactive') this.recorder.stop()
    this.media.end()
    // A web view has only a few of them, and calls need theirs.
    if (this.meter?.state !== 'closed') this.meter?.close().catch(() => {})
    this.levels = new Uint8Array()
  }

  private async ask() {
    if (!navigator.mediaDevices) throw new RecordingFailed('no microphones here')
    try {
      return await this.media.request({ audio: true })
    } catch (error) {
      throw new RecordingFailed(obstacles[(error as Error).name] ?? 'other')
    }
  }

  private record(stream: MediaStream) {
    try {
      const mimeType = FORMATS.find(format => MediaRecorder.isTypeSupported(format))
      const recorder = new MediaRecorder(stream, mimeType ? { mimeType } : {})
      recorder.ondataavailable = ({ data }) => {
        if (data.size) this.pieces.push(data)
      }
      this.stopped = new Promise(resolve => {
        recorder.onstop = () => {
          this.stoppedAt = performance.now()
          resolve(undefined)
        }
      })
      recorder.start(PIECE)
      this.recorder = recorder
      this.startedAt = performance.now()
    } catch {
      throw new RecordingFailed('no recorder')
    }
  }

  private measure(stream: MediaStream) {
    if (!this.meter) return
    try {
      const analyser = Object.assign(this.meter.createAnalyser(), {
        fftSize: 256,
        smoothingTimeConstant: 0.6,
      })
      this.meter.createMediaStreamSource(stream).connect(analyser)
      this.levels = new Uint8Array(analyser.frequencyBinCount)
      const read = () => {
        analyser.getByteFrequencyData(this.levels)
        this.frame = requestAnimationFrame(read)
      }
      read()
    } catch {
      // It records all the same.
      hasNoMeter = true
    }
  }
}

/** Where the loudness couldn't be measured once, nobody tries again. */
let hasNoMeter = false

/** Made within the press that begins a recording: after the question for the microphone, an iPhone would keep it silent. */
function openMeter(): AudioContext | undefined {
  if (hasNoMeter) return
  try {
    const meter = new AudioContext()
    if (meter.state === 'suspended') meter.resume().catch(() => {})
    return meter
  } catch {
    hasNoMeter = true
  }
}
