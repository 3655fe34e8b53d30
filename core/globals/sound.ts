export type GiftSoundTier = 'sparkle' | 'crown' | 'diamond' | 'hamper'

/** Interface sounds. A play resolves once it has started or was skipped, and never rejects. */
export interface SoundUtilsModule {
  initialize(): Promise<void>
  loadMuteState(): void
  setMuted(muted: unknown): void
  playSuccess(): Promise<void>
  playNotification(): Promise<void>
  playError(): Promise<void>
  playProcessing(): Promise<void>
  playMessageReceived(): Promise<void>
  playMatchAlert(): Promise<void>
  playGameInvite(): Promise<void>
  playSonicLogo(): Promise<void>
  playGiftSound(tier: string): Promise<void>
  playGiftPreviewHover(): Promise<void>
  getGiftSoundTierForAmount(amountCents: unknown): GiftSoundTier
  /** Frequencies in Hz, durations in ms, volumes from 0 to 1. These three sound also while muted. */
  playTone(frequency: number, duration: number, volume?: number, fadeOut?: boolean): void
  playChord(frequencies: number[], duration: number, volume?: number, fadeOut?: boolean): void
  playSequence(frequencies: number[], stepMs: number, volume: number): void
  playExternalUrl(url: unknown, durationMs?: number): Promise<void>
  stopExternalAudio(): void
}

export type CallSound = 'incoming' | 'outgoing' | 'connected' | 'ended' | 'busy' | 'declined'

/** Tones of a call. The mute of the interface sounds doesn't concern them; master volume 0 silences them. */
export interface CallSoundManagerModule {
  playIncomingRing(): Promise<void>
  playOutgoingRing(): Promise<void>
  playConnected(): Promise<void>
  playEnded(): Promise<void>
  playBusy(): Promise<void>
  playDeclined(): Promise<void>
  stopAll(): void
  /** From 0 to 1. */
  setMasterVolume(volume: number): void
  isPlaying(sound: CallSound): boolean
}

declare global {
  interface Window {
    SoundUtils?: SoundUtilsModule
    CallSoundManager?: CallSoundManagerModule
    webkitAudioContext?: typeof AudioContext
  }
}
