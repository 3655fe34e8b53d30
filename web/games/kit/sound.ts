import type { GameAudioEngine, Waveform } from '#core/globals/games.ts'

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
  /** Hz that the tone glides to. */
  to?: number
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
  /** What the button shows: the speaker emoji or the sound module's drawn glyphs. */
  face?: 'emoji' | 'glyph'
}

export function soundKit<Cue extends string = never>(options: Options<Cue>): SoundKit<Cue> {
  const engine = window.GameAudio?.create({ storageKey: options.storageKey })
  engine?.installUnlock()
  const notes = (...list: Note[]) => {
    for (const note of list) {
      const play = () =>
        engine?.beep(note.f, note.d, note.wave ?? 'sine', note.vol ?? options.volume ?? 0.06, note.to)
      if (note.at) setTimeout(play, note.at)
      else play()
    }
  }
  if (options.muteButton) wireMute(options.muteButton, engine, options.face ?? 'emoji')
  return { engine, notes, play: cue => notes(...(options.cues?.[cue] ?? [])) }
}

/** The button's text, or `aria-pressed` where it shows a glyph, tells the app's player whether the game is muted. */
function wireMute(button: HTMLElement, engine: GameAudioEngine | undefined, face: 'emoji' | 'glyph') {
  const show = () => {
    const muted = engine?.isMuted() ?? true
    if (face === 'emoji') button.textContent = muted ? '🔇' : '🔊'
    else button.innerHTML = window.GameAudio?.icons[muted ? 'soundOff' : 'soundOn'] ?? ''
    button.setAttribute('aria-pressed', String(muted))
  }
  button.addEventListener('click', () => {
    engine?.setMuted(!engine.isMuted())
    show()
  })
  show()
}
