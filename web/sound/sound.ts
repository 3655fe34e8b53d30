/*
 * Plays the interface's sounds and publishes them as `window.SoundUtils`. A named sound passes the
 * mute check, makes sure that there is an audio context, then tries its recorded file and falls
 * back to synthesised phrases if that does not start. Recorded files are loaded once as templates
 * and played as copies, which `_assetPlayers` tracks until they end. Outside clips take a separate
 * path, one at a time, and stop the recorded copies first. The code at the end sets up loading and
 * lets the first gestures start the context.
 */
import type { GiftSoundTier, SoundUtilsModule } from '#core/globals/sound.ts'
import { soundKeys } from '#core/storage/sound.ts'
import { afterPage } from './after-page.ts'
import {
  type Asset,
  assets,
  giftSounds,
  type InterfaceSound,
  type Phrase,
  sounds,
} from './interface-sounds.ts'
import { isAudible, newContext, soundTogether, wake } from './synthesis.ts'

/** Milliseconds between two gift previews. */
const PREVIEW_PAUSE = 220

/** Stops a media element for good and lets its data go. */
function release(player: HTMLAudioElement) {
  // The attribute alone does not free the media: `load()` makes the element notice that its source
  // is gone.
  player.pause()
  player.removeAttribute('src')
  player.load()
}

class InterfaceSounds implements SoundUtilsModule {
  audioContext?: AudioContext
  isInitialized = false
  _muted = false
  readonly _files = assets
  /** One loaded element per recorded sound; each play uses a copy. */
  readonly _audioAssetTemplates: Partial<Record<Asset, HTMLAudioElement>> = {}
  /** The copies that play now, each with what ends it. */
  readonly _assetPlayers = new Map<HTMLAudioElement, () => void>()
  _externalAudio?: HTMLAudioElement
  _externalAudioTimer?: ReturnType<typeof setTimeout>
  _lastGiftPreviewAt = 0

  async initialize() {
    // Nothing is awaited in here, so the context exists as soon as the call returns, which the
    // gesture handler relies on. After a failure the flag stays false and the next sound tries
    // again.
    if (this.isInitialized && this.audioContext) return
    try {
      this.audioContext = newContext()
      this.isInitialized = true
    } catch (error) {
      console.warn('Failed to initialize audio context:', error)
    }
    this._preloadAssets()
  }

  loadMuteState() {
    try {
      this._muted = localStorage.getItem(soundKeys.muted) === 'true'
    } catch {}
  }

  setMuted(muted: unknown) {
    // Set before storage is tried, so the mute holds on this page even where storage is blocked.
    this._muted = !!muted
    try {
      localStorage.setItem(soundKeys.muted, String(this._muted))
    } catch {}
  }

  playSuccess = () => this.play(sounds.success)
  playNotification = () => this.play(sounds.notification)
  playError = () => this.play(sounds.error)
  playProcessing = () => this.play(sounds.processing)
  playMessageReceived = () => this.play(sounds.message)
  playMatchAlert = () => this.play(sounds.match)
  playGameInvite = () => this.play(sounds.gameInvite)
  playSonicLogo = () => this.play(sounds.sonicLogo)
  playGiftSound = (tier: string) =>
    this.play(Object.hasOwn(giftSounds, tier) ? giftSounds[tier as GiftSoundTier] : giftSounds.hamper)

  async playGiftPreviewHover() {
    if (this._muted || Date.now() - this._lastGiftPreviewAt < PREVIEW_PAUSE) return
    // Marked before the wait, so that hovers arriving while this one is still starting are dropped
    // too.
    this._lastGiftPreviewAt = Date.now()
    await this.play(sounds.giftPreview)
  }

  getGiftSoundTierForAmount(amountCents: unknown): GiftSoundTier {
    // Text that is no number becomes NaN, fails each comparison and ends as `sparkle`. The limits
    // belong to the higher tier: 2500 gives `diamond`, 2499 `crown`.
    const cents = Number(amountCents || 0)
    if (cents >= 5000) return 'hamper'
    if (cents >= 2500) return 'diamond'
    return cents >= 1000 ? 'crown' : 'sparkle'
  }

  private async play({ name, asset, volume, faded, phrases }: InterfaceSound) {
    if (this._muted) return
    try {
      await this.initialize()
      // False means that the recording did not start, and control falls through to the phrases.
      if (asset && faded && (await this._playAssetWithFadeIn(asset, { volume }))) return
      if (asset && !faded && (await this._playAsset(asset, { volume }))) return
      for (const phrase of phrases) {
        if (phrase.after) setTimeout(() => this.playPhrase(phrase), phrase.after)
        else this.playPhrase(phrase)
      }
    } catch (error) {
      console.warn(`Failed to play ${name}:`, error)
    }
  }

  private playPhrase({ form, frequencies, ms, volume }: Phrase) {
    if (form === 'chord') this.playChord(frequencies, ms, volume, true)
    else this.playSequence(frequencies, ms, volume)
  }

  playTone(frequency: number, duration: number, volume = 0.1, fadeOut = false) {
    // 0.0007 turns milliseconds into seconds and takes 70 % of them: a fading tone of 300 ms is
    // silent after 0.21 s and its oscillator stops at 0.3 s. Zero means no fade.
    this.synthesise('tone', (context, now) =>
      soundTogether(context, [frequency], volume, now, duration / 1000, fadeOut ? duration * 0.0007 : 0),
    )
  }

  playChord(frequencies: number[], duration: number, volume = 0.1, fadeOut = false) {
    this.synthesise('chord', (context, now) =>
      soundTogether(context, frequencies, volume, now, duration / 1000, fadeOut ? duration * 0.0007 : 0),
    )
  }

  playSequence(frequencies: number[], stepMs: number, volume: number) {
    const step = stepMs / 1000
    this.synthesise('sequence', (context, now) => {
      for (const [i, frequency] of frequencies.entries())
        soundTogether(context, [frequency], volume, now + i * step, 1.5 * step, 1.5 * step)
    })
  }

  private synthesise(what: string, play: (context: AudioContext, now: number) => void) {
    if (!this.audioContext || !isAudible(this.audioContext)) return
    try {
      // Not awaited, so the tone is scheduled at once. The time of a suspended context stands
      // still, so the tone's start is not missed while it resumes.
      void wake(this.audioContext)
      play(this.audioContext, this.audioContext.currentTime)
    } catch (error) {
      console.warn(`Failed to play ${what}:`, error)
    }
  }

  _preloadAssets() {
    for (const key of Object.keys(assets) as Asset[]) {
      // Keeps what is loaded, so a repeated call fetches only the sounds whose template is absent
      // or was dropped after an error.
      if (this._audioAssetTemplates[key]) continue
      try {
        const template = new Audio()
        template.preload = 'auto'
        template.addEventListener('error', () => delete this._audioAssetTemplates[key], { once: true })
        template.src = assets[key]
        template.load()
        this._audioAssetTemplates[key] = template
      } catch {
        delete this._audioAssetTemplates[key]
      }
    }
  }

  /** Plays a copy of a recorded sound; tells whether it started. */
  async _playAsset(key: Asset, { volume = 1 } = {}): Promise<boolean> {
    const player = this.copyOf(key)
    if (!player) return false
    player.volume = volume
    return this.start(player)
  }

  async _playAssetWithFadeIn(key: Asset, { volume = 1, fadeInMs = 80 } = {}): Promise<boolean> {
    await this.initialize()
    const context = this.audioContext
    const player = context && this.copyOf(key)
    if (!player) return this._playAsset(key, { volume })
    const nodes: AudioNode[] = []
    try {
      // Not awaited: without a gesture, browsers leave the promise open until there is one.
      void wake(context)
      const source = context.createMediaElementSource(player)
      const level = context.createGain()
      nodes.push(source, level)
      const now = context.currentTime
      // The volume sits on the gain node and the element keeps its own, or the two would multiply.
      level.gain.setValueAtTime(0, now)
      level.gain.linearRampToValueAtTime(volume, now + Math.max(0, fadeInMs) / 1000)
      source.connect(level).connect(context.destination)
    } catch {
      // Once tied to a context, an element no longer sounds by itself, so the plain attempt needs
      // a new copy.
      release(player)
      for (const node of nodes) node.disconnect()
      return this._playAsset(key, { volume })
    }
    const started = await this.start(player, () => {
      for (const node of nodes) node.disconnect()
    })
    return started || this._playAsset(key, { volume })
  }

  private copyOf(key: Asset) {
    return this._audioAssetTemplates[key]?.cloneNode(true) as HTMLAudioElement | undefined
  }

  private async start(player: HTMLAudioElement, atEnd?: () => void): Promise<boolean> {
    const end = () => {
      // The end can be reported by `ended`, `error`, a refused `play()` or `stopExternalAudio`,
      // even several times. Only the call that removes the map entry cleans up; it removes it
      // first because releasing can itself set off another report.
      if (!this._assetPlayers.delete(player)) return
      release(player)
      atEnd?.()
    }
    this._assetPlayers.set(player, end)
    player.addEventListener('ended', end, { once: true })
    player.addEventListener('error', end, { once: true })
    try {
      await player.play()
      return true
    } catch {
      end()
      return false
    }
  }

  async playExternalUrl(url: unknown, durationMs = 5000) {
    if (this._muted || typeof url !== 'string' || !url.startsWith('https://')) return
    this.stopExternalAudio()
    try {
      const clip = new Audio(url)
      clip.volume = 0.5
      this._externalAudio = clip
      await clip.play()
      // Another clip may have taken over during the wait. Setting a timer here would then cut that
      // newer clip short.
      if (this._externalAudio !== clip) return
      this._externalAudioTimer = setTimeout(() => this.stopExternalAudio(), durationMs)
    } catch (error) {
      console.warn('Failed to play external audio:', error)
    }
  }

  stopExternalAudio() {
    // Otherwise the deadline of an earlier clip would end the next one.
    clearTimeout(this._externalAudioTimer)
    if (this._externalAudio) release(this._externalAudio)
    this._externalAudio = undefined
    for (const end of [...this._assetPlayers.values()]) end()
  }
}

// A second evaluation keeps the first object with its state and adds no further listeners.
if (!window.SoundUtils) {
  const module = new InterfaceSounds()
  window.SoundUtils = module
  module.loadMuteState()
  // The app's first screen comes first. Whatever sounds before that fetches them itself.
  if (window.__LU_MOBILE_SPA__)
    window.addEventListener('lu:pre-launch-exit', () => module._preloadAssets(), { once: true })
  else afterPage(() => module._preloadAssets())
  // The first gesture makes the context while the platform lets it run. Safari lets it run only if asked then.
  const begin = () => {
    void module.initialize()
    if (module.audioContext) void wake(module.audioContext)
  }
  for (const gesture of ['touchstart', 'click', 'pointerdown', 'keydown'])
    document.addEventListener(gesture, begin, { once: true, passive: true })
}
