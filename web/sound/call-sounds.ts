import type { CallSound, CallSoundManagerModule } from '#core/globals/sound.ts'
import { deviceKeys } from '#core/storage/device.ts'
import { soundKeys } from '#core/storage/sound.ts'
import { within } from '#core/time/within.ts'
import { afterPage } from './after-page.ts'
import { type CallTone, type Chime, callTones, type Ring } from './call-tones.ts'
import { soundCallTone } from './call-voice.ts'
import { isAudible, newContext, wake } from './synthesis.ts'

/** Milliseconds after which the busy tone, and all that sounds then, ends. */
const BUSY_ENDS = 4500
/** Milliseconds for a recorded tone to start. A call can't wait for a slow network. */
const PATIENCE = 1000
/** With a synthesised ring: milliseconds of vibration and pause in turns. */
const vibration: Partial<Record<CallSound, number[]>> = {
  incoming: [800, 400, 800, 1200, 800, 400, 800, 3000],
  outgoing: [400, 200, 400, 2000],
}

class CallSounds implements CallSoundManagerModule {
  _ctx?: AudioContext
  /** A recorded tone that fails to load or to start is dropped: it is synthesised from then on. */
  readonly _audio = new Map<CallSound, HTMLAudioElement>()
  /** What silences each synthesised tone. A ring stands here also while it pauses, a chime under its notes. */
  readonly _osc = new Map<string, () => void>()
  readonly _timers = new Map<CallSound, Set<ReturnType<typeof setTimeout>>>()
  _masterVolume = 1
  /** Counts the stops, so that a tone whose start is still pending learns of one. */
  private stops = 0

  constructor() {
    const gestures = ['touchstart', 'click', 'pointerdown'] as const
    const unlock = async () => {
      await this._ensureCtx()
      if (this._ctx?.state !== 'running') return
      for (const gesture of gestures) document.removeEventListener(gesture, unlock)
      // Some phones let a page sound only after it has played something inside a gesture.
      const silence = this._ctx.createBufferSource()
      silence.buffer = this._ctx.createBuffer(1, 1, 22050)
      silence.connect(this._ctx.destination)
      silence.start()
    }
    for (const gesture of gestures) document.addEventListener(gesture, unlock, { passive: true })
    this._preload()
    this.setMasterVolume(Number.parseFloat(read(soundKeys.ringtoneVolume) ?? ''))
  }

  // A ring joins what sounds already; the others end it first.
  playIncomingRing = () => this.play('incoming')
  playOutgoingRing = () => this.play('outgoing')
  playConnected = () => this.playAlone('connected')
  playEnded = () => this.playAlone('ended')
  playBusy = () => this.playAlone('busy')
  playDeclined = () => this.playAlone('declined')

  stopAll() {
    this.stops++
    for (const audio of this._audio.values()) {
      audio.pause()
      audio.currentTime = 0
    }
    for (const name of this._osc.keys()) this._stopSynth(name)
    for (const key of this._timers.keys()) this.cancelTimers(key)
  }

  setMasterVolume(volume: number) {
    if (!Number.isFinite(volume)) return
    this._masterVolume = Math.min(1, Math.max(0, volume))
    for (const audio of this._audio.values()) audio.volume = this._masterVolume
  }

  isPlaying(key: CallSound): boolean {
    return this._audio.get(key)?.paused === false || this._osc.has(key)
  }

  _preload() {
    for (const [key, { file }] of Object.entries(callTones) as [CallSound, CallTone][]) {
      const audio = new Audio()
      audio.preload = 'none'
      audio.addEventListener('error', () => {
        console.debug(`[CallSounds] WAV not available: ${file} (synthesis fallback active)`)
        this._audio.delete(key)
      })
      audio.src = file
      afterPage(() => {
        audio.preload = 'auto'
        // A call that came before has fetched it by itself.
        if (audio.paused) audio.load()
      })
      this._audio.set(key, audio)
    }
  }

  async _ensureCtx() {
    try {
      if (!this._ctx || this._ctx.state === 'closed') this._ctx = newContext()
    } catch (error) {
      console.debug('[CallSounds] AudioContext unavailable:', (error as Error).message)
      return
    }
    await wake(this._ctx)
  }

  private playAlone(key: CallSound) {
    this.stopAll()
    return this.play(key)
  }

  private async play(key: CallSound) {
    // Not awaited: without a gesture, browsers leave this open until there is one, and the tone would come late.
    this._ensureCtx()
    const { stops } = this
    const started = await this._tryAudio(key)
    if (stops !== this.stops) return
    this.cancelTimers(key)
    if (!started) {
      const tone = callTones[key]
      if ('pulses' in tone) this._ringLoop(key, tone)
      else this._chime(key, tone)
      this._vibrate(vibration[key])
    }
    if (key === 'busy') this._addTimer(key, () => this.stopAll(), BUSY_ENDS)
  }

  /** Tells whether the recorded tone has started. */
  async _tryAudio(key: CallSound): Promise<boolean> {
    const audio = this._audio.get(key)
    if (!audio || audio.networkState === HTMLMediaElement.NETWORK_NO_SOURCE) return false
    const { stops } = this
    try {
      audio.loop = 'pulses' in callTones[key]
      audio.volume = this._masterVolume
      audio.currentTime = 0
      const started = audio.play().then(() => true)
      if (await within(PATIENCE, started)) return true
      // The file may be there the next time.
      audio.pause()
      return false
    } catch (error) {
      // A stop also aborts a pending start, which says nothing about the file.
      if (stops !== this.stops) return false
      console.debug(`[CallSounds] Audio() blocked for ${key}, using synthesis:`, (error as Error).message)
      this._audio.delete(key)
      return false
    }
  }

  _ringLoop(key: CallSound, tone: Ring, i = 0) {
    if (!this._ctx) return
    const { onMs, offMs } = tone.pulses[i]!
    const rest = () => {
      this._stopSynth(key)
      this._osc.set(key, () => {})
    }
    rest()
    this._createSynthTone(key, tone.freqs, tone.volume, onMs)
    this._addTimer(key, rest, onMs)
    this._addTimer(key, () => this._ringLoop(key, tone, (i + 1) % tone.pulses.length), onMs + offMs)
  }

  _chime(key: CallSound, { notes, stepMs, lastMs, volume }: Chime) {
    for (const [i, note] of notes.entries()) {
      const ms = i === notes.length - 1 ? lastMs : stepMs
      this._addTimer(key, () => this._createSynthTone(`${key}_${i}`, [note], volume, ms), i * stepMs)
    }
  }

  _createSynthTone(name: string, freqs: number[], volume: number, ms: number) {
    if (!this._ctx || !isAudible(this._ctx)) return
    void wake(this._ctx)
    this._stopSynth(name)
    this._osc.set(name, soundCallTone(this._ctx, freqs, volume * this._masterVolume, ms / 1000))
  }

  _stopSynth(name: string) {
    this._osc.get(name)?.()
    this._osc.delete(name)
  }

  _vibrate(pattern?: number[]) {
    if (!pattern || read(deviceKeys.haptics) === 'false') return
    try {
      navigator.vibrate?.(pattern)
    } catch {}
  }

  _addTimer(key: CallSound, run: () => void, ms: number) {
    const timers = this._timers.get(key) ?? new Set()
    this._timers.set(key, timers)
    const timer = setTimeout(() => {
      timers.delete(timer)
      run()
    }, ms)
    timers.add(timer)
  }

  private cancelTimers(key: CallSound) {
    for (const timer of this._timers.get(key) ?? []) clearTimeout(timer)
    this._timers.delete(key)
  }
}

function read(key: string): string | null {
  try {
    return localStorage.getItem(key)
  } catch {
    return null
  }
}

window.CallSoundManager ??= new CallSounds()
