import { vi } from 'vitest'

/** A media element whose start a test can refuse or hold back. */
export class FakeAudio extends EventTarget {
  static all: FakeAudio[] = []
  /** What `play()` answers, by address. */
  static start: (address: string) => Promise<void> = async () => {}
  src = ''
  volume = 1
  loop = false
  paused = true
  currentTime = 0
  networkState = 1
  preload = ''
  private abort?: (error: Error) => void

  constructor(src = '') {
    super()
    this.src = src
    FakeAudio.all.push(this)
  }
  cloneNode() {
    return new FakeAudio(this.src)
  }
  load() {}
  removeAttribute() {}
  play() {
    this.paused = false
    return new Promise<void>((resolve, reject) => {
      this.abort = reject
      FakeAudio.start(this.src).then(resolve, error => {
        this.paused = true
        reject(error)
      })
    })
  }
  pause() {
    this.paused = true
    this.abort?.(new DOMException('interrupted by a pause', 'AbortError'))
  }
}

/** Addresses of the files that play now. */
export const playing = () =>
  FakeAudio.all.filter(audio => !audio.paused).map(audio => audio.src.split('/').pop())

/** An audio context that notes its tones: frequency in Hz, start and end in ms. */
export class FakeContext {
  static tones: { hz: number; from: number; to: number }[] = []
  state = 'running'
  destination = {}
  private readonly begun = Date.now()
  get currentTime() {
    return (Date.now() - this.begun) / 1000
  }
  private readonly param = () => ({ setValueAtTime() {}, linearRampToValueAtTime() {} })
  async suspend() {
    this.state = 'suspended'
  }
  async resume() {
    this.state = 'running'
  }
  createGain() {
    return { gain: this.param(), connect: (to: unknown) => to, disconnect() {} }
  }
  createOscillator() {
    const tone = { hz: 0, from: 0, to: 0 }
    const ms = (seconds = this.currentTime) => Math.round(seconds * 1000)
    return {
      frequency: {
        setValueAtTime(hz: number) {
          tone.hz = hz
        },
      },
      connect: (to: unknown) => to,
      disconnect() {},
      start(at?: number) {
        tone.from = ms(at)
        FakeContext.tones.push(tone)
      },
      stop(at?: number) {
        tone.to = ms(at)
      },
    }
  }
  createMediaElementSource() {
    return { connect: (to: unknown) => to, disconnect() {} }
  }
}

/** Puts the doubles in place of the browser's own and starts their notes anew. */
export function fakeAudio() {
  FakeAudio.all = []
  FakeAudio.start = async () => {}
  FakeContext.tones = []
  vi.stubGlobal('Audio', FakeAudio)
  vi.stubGlobal('AudioContext', FakeContext)
  vi.stubGlobal('AudioParam', class {})
  vi.spyOn(console, 'debug').mockReturnValue()
  vi.useFakeTimers()
  vi.resetModules()
}
export const refused = async () => {
  throw new DOMException('no gesture yet', 'NotAllowedError')
}
