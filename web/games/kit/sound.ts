import type { GameAudioEngine, Waveform } from '#core/globals/games.ts'
import { element } from '#web/frame/dom.ts'

/** One tone of a cue. */
export interface Note {
  /** Hz. */
  f: number
  /** Seconds. */
  d: number
  /** Milliseconds after the cue's start. */
  at?: number
  wave?: Waveform
  vol?: number
  /** Hz that the tone glides to, for its whole length or for `glide` seconds. */
  to?: number
  glide?: number
}

export interface SoundKit<Cue extends string> {
  play(cue: Cue): void
  notes(...notes: Note[]): void
  /** For music, hums and graphs of one's own; absent when the page has no sound module. */
  readonly engine: GameAudioEngine | undefined
}

interface Options<Cue extends string> {
  /** Where the mute flag is kept: each game has its own. */
  storageKey: string
  cues?: Record<Cue, Note[]>
  /** Volume of notes without one of their own. */
  volume?: number
  muteButton?: HTMLElement | null
  /** Something else keeps the game silent, whatever its button says. */
  silenced?: () => boolean
}

export function soundKit<Cue extends string = never>(options: Options<Cue>): SoundKit<Cue> {
  const engine = window.GameAudio?.create({ storageKey: options.storageKey })
  engine?.installUnlock()
  const notes = (...list: Note[]) => {
    for (const note of list) {
      const play = () => {
        if (options.silenced?.()) return
        engine?.beep(
          note.f,
          note.d,
          note.wave ?? 'sine',
          note.vol ?? options.volume ?? 0.06,
          note.to,
          note.glide,
        )
      }
      if (note.at) setTimeout(play, note.at)
      else play()
    }
  }
  if (options.muteButton) wireMute(options.muteButton, engine, options.silenced)
  return { engine, notes, play: cue => notes(...(options.cues?.[cue] ?? [])) }
}

/** `data-muted` tells the app's player whether the game is silent. The drawn speaker carries its emoji as text. */
export function showSoundButton(button: HTMLElement, muted: boolean) {
  button.innerHTML = window.GameAudio?.icons[muted ? 'soundOff' : 'soundOn'] ?? ''
  button.append(element('span', 'unseen', muted ? '🔇' : '🔊'))
  button.dataset.muted = String(muted)
  button.ariaPressed = String(muted)
}

function wireMute(button: HTMLElement, engine: GameAudioEngine | undefined, silenced?: () => boolean) {
  const show = () => showSoundButton(button, (engine?.isMuted() ?? true) || !!silenced?.())
  button.addEventListener('click', () => {
    engine?.setMuted(!engine.isMuted())
    show()
  })
  show()
}
