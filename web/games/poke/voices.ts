/*
 * Keeps the animals' calls as data and finds the right one for an emoji. An entry is either a list
 * of layers or another emoji to look up instead; without an entry, a generic sound is built whose
 * pitch rises with the combo. The layers of the table are made once, when the module loads, and
 * handed out as they are, so whoever plays them must not change them. Times within a layer count
 * from that layer's own start, which `at` moves within the sound.
 */
import { calls, env, every, hit, type Layer } from './synth.ts'

/**
 * Stands outside the table because two entries use it: one as it is, the other with a further tone
 * laid over it. The three cries start 0.2 s apart and stop after 0.22 s, so neighbours overlap by
 * 0.02 s. That isn't heard as a clash, since each has faded to 0.001 by the time the next one
 * begins.
 */
const horse: Layer[] = calls([0, 0.2, 0.4], n => {
  // One pair of Hz for each offset above: the first two cries rise, the last one falls from 500 to
  // 400. The `!` silences the type checker, so a fourth offset without a fourth pair would throw
  // here while the module loads.
  const [from, to] = [
    [600, 1200],
    [800, 1600],
    [500, 400],
  ][n]!
  // The times must keep their order: the pitch arrives at 0.18, the gain is down at 0.2 and only
  // then, at 0.22, the source stops. A stop before the end of the fade would cut the wave off with
  // a click. The glide goes in equal intervals, so the second cry, from 800 to 1600 Hz, passes
  // about 1131 Hz halfway, at 0.09 s. Such a ramp can't end at 0, which is why fades end at 0.001
  // instead.
  return {
    wave: 'sawtooth',
    pitch: [from!, ['E', to!, 0.18]],
    filter: ['lowpass', 2000],
    gain: env(0.25, 0.02, 0.2),
    stop: 0.22,
  }
})

/** Each species' call, or the emoji whose call it shares. */
export const ANIMAL_SOUNDS: Record<string, Layer[] | string> = {
  // Those that are there from the start.
  '🐇': [
    {
      pitch: [1100, ['E', 900, 0.06], ['E', 1200, 0.13], ['E', 850, 0.22]],
      gain: env(0.28, 0.02, 0.25),
      stop: 0.28,
    },
    {
      wave: 'sawtooth',
      pitch: [550, ['E', 420, 0.22]],
      filter: ['lowpass', 1800],
      gain: env(0.08, 0.02, 0.24),
      stop: 0.26,
    },
  ],
  '🦔': every(0.09, 3).map(at => ({
    at,
    noise: 0.07,
    filter: ['bandpass', 220 + 40 * at, 3],
    gain: env(0.22, 0.01, 0.07),
    stop: 0.08,
  })),
  '🐸': calls([0, 0.14], n => ({
    wave: 'square',
    pitch: [[820, 760][n]!, ['E', [480, 440][n]!, 0.1]],
    filter: ['lowpass', 1200],
    gain: env(0.2, 0.01, 0.12),
    stop: 0.14,
  })),
  '🐭': [{ pitch: [3200, ['E', 4800, 0.04], ['E', 2600, 0.12]], gain: env(0.22, 0.01, 0.15), stop: 0.17 }],
  '🦝': calls(every(0.055, 6), n => ({
    wave: 'sawtooth',
    pitch: [380 + 30 * n, ['E', 260, 0.04]],
    filter: ['lowpass', 1600],
    gain: env(0.15, 0.008, 0.05),
    stop: 0.06,
  })),
  '🐢': [
    { pitch: [80, ['E', 35, 0.18]], gain: hit(0.3, 0.2), stop: 0.22 },
    { at: 0.05, noise: 0.3, filter: ['highpass', 2000], gain: env(0.06, 0.05, 0.25), stop: 0.27 },
  ],
  '🦌': [
    {
      wave: 'sawtooth',
      pitch: [340, ['L', 420, 0.12], ['L', 300, 0.28]],
      filter: ['lowpass', 900],
      gain: env(0.22, 0.04, 0.3),
      stop: 0.32,
    },
  ],
  '🐓': calls([0, 0.18, 0.36], n => ({
    wave: 'sawtooth',
    pitch: [[200, 280, 220][n]!, ['E', [600, 900, 500][n]!, 0.14]],
    filter: ['lowpass', 2000],
    gain: env(0.24, 0.02, 0.16),
    stop: 0.18,
  })),
  '🐈': [
    {
      wave: 'sawtooth',
      pitch: [280, ['L', 700, 0.15], ['E', 320, 0.45]],
      filter: ['lowpass', 2200],
      gain: [0, ['L', 0.28, 0.06], ['L', 0.22, 0.3], ['E', 0.001, 0.48]],
      stop: 0.5,
    },
    { pitch: [560, ['L', 1400, 0.15], ['E', 640, 0.45]], gain: env(0.1, 0.06, 0.48), stop: 0.5 },
  ],
  '🐿️': calls(every(0.07, 5), n => ({
    pitch: [2200 + 120 * n, ['E', 1600, 0.05]],
    gain: env(0.2, 0.008, 0.06),
    stop: 0.07,
  })),
  '🦎': calls([0, 0.06, 0.11], () => ({
    noise: 0.02,
    fades: true,
    filter: ['lowpass', 3000],
    gain: hit(0.18, 0.022),
    stop: 0.025,
  })),
  '🦟': [
    {
      wave: 'sawtooth',
      pitch: [600, ['L', 680, 0.1], ['L', 590, 0.22]],
      filter: ['highpass', 500],
      gain: env(0.15, 0.02, 0.25),
      stop: 0.27,
    },
  ],
  '🦋': calls(every(0.05, 4), n => ({ pitch: [880 + 40 * n], gain: env(0.1, 0.01, 0.048), stop: 0.052 })),
  '🐦': [{ pitch: [2400, ['L', 3200, 0.06], ['L', 2600, 0.14]], gain: env(0.22, 0.01, 0.18), stop: 0.2 }],
  '🦅': [
    {
      wave: 'sawtooth',
      pitch: [800, ['E', 2200, 0.1], ['E', 700, 0.45]],
      filter: ['lowpass', 3500],
      gain: env(0.3, 0.04, 0.48),
      tremolo: [18, 0.08],
      stop: 0.5,
    },
  ],
  '🦜': calls([0, 0.22], n => ({
    wave: 'square',
    pitch: [[600, 700][n]!, ['E', [1400, 1600][n]!, 0.14]],
    filter: ['lowpass', 2800],
    gain: env(0.22, 0.02, 0.18),
    stop: 0.2,
  })),
  '🕊️': calls([0, 0.2, 0.38], n => ({
    pitch: [480 - 20 * n, ['L', 420 - 20 * n, 0.14]],
    gain: env(0.18, 0.04, 0.16),
    stop: 0.18,
  })),
  '🦆': [
    {
      wave: 'square',
      pitch: [600, ['E', 320, 0.16]],
      filter: ['lowpass', 1400],
      gain: env(0.26, 0.02, 0.2),
      stop: 0.22,
    },
    { pitch: [1200, ['E', 640, 0.16]], gain: env(0.08, 0.01, 0.2), stop: 0.22 },
  ],

  // Those of the shop.
  '🐖': [
    {
      wave: 'sawtooth',
      pitch: [180, ['L', 240, 0.08], ['L', 160, 0.22]],
      filter: ['lowpass', 800],
      gain: env(0.28, 0.03, 0.26),
      stop: 0.28,
    },
  ],
  '🐑': calls([0, 0.2], () => ({
    wave: 'sawtooth',
    pitch: [300, ['L', 380, 0.08], ['E', 260, 0.18]],
    filter: ['lowpass', 1000],
    gain: env(0.22, 0.02, 0.2),
    stop: 0.22,
  })),
  '🐄': [
    {
      wave: 'sawtooth',
      pitch: [120, ['L', 160, 0.25], ['E', 100, 0.6]],
      filter: ['lowpass', 600],
      gain: [0, ['L', 0.3, 0.05], ['L', 0.25, 0.45], ['E', 0.001, 0.65]],
      stop: 0.68,
    },
  ],
  '🐎': horse,
  '🐐': [
    {
      wave: 'sawtooth',
      pitch: [280, ['L', 350, 0.1], ['E', 240, 0.25]],
      filter: ['lowpass', 1200],
      gain: env(0.2, 0.03, 0.28),
      stop: 0.3,
    },
  ],
  '🦃': calls(every(0.09, 4), n => ({
    wave: 'square',
    pitch: [200 + 20 * n, ['E', 140, 0.07]],
    filter: ['lowpass', 800],
    gain: env(0.18, 0.01, 0.08),
    stop: 0.09,
  })),
  '🦘': [{ pitch: [90, ['E', 40, 0.15]], gain: hit(0.35, 0.18), stop: 0.2 }],
  '🦙': [{ pitch: [260, ['L', 300, 0.3]], gain: env(0.18, 0.05, 0.35), stop: 0.38 }],
  '🐘': [
    {
      wave: 'sawtooth',
      pitch: [150, ['E', 700, 0.3], ['E', 200, 0.55]],
      filter: ['lowpass', 1500],
      gain: env(0.35, 0.05, 0.6),
      stop: 0.62,
    },
  ],
  '🦛': [{ pitch: [60, ['L', 80, 0.12], ['E', 50, 0.3]], gain: env(0.32, 0.03, 0.34), stop: 0.36 }],
  '🦏': [{ noise: 0.2, filter: ['bandpass', 300, 2], gain: env(0.28, 0.02, 0.2), stop: 0.22 }],
  '🦁': [
    {
      wave: 'sawtooth',
      pitch: [80, ['L', 120, 0.15], ['E', 60, 0.55]],
      filter: ['lowpass', 700],
      gain: env(0.38, 0.06, 0.6),
      stop: 0.62,
    },
    { noise: 0.5, filter: ['lowpass', 400], gain: hit(0.12, 0.5), stop: 0.55 },
  ],
  '🐯': [
    {
      wave: 'sawtooth',
      pitch: [100, ['L', 180, 0.12], ['E', 80, 0.45]],
      filter: ['lowpass', 900],
      gain: env(0.32, 0.04, 0.5),
      stop: 0.52,
    },
  ],
  '🐻': [
    {
      wave: 'sawtooth',
      pitch: [70, ['L', 100, 0.1], ['E', 55, 0.4]],
      gain: env(0.3, 0.04, 0.44),
      stop: 0.46,
    },
  ],
  '🦊': calls([0, 0.15], () => ({
    wave: 'sawtooth',
    pitch: [500, ['E', 800, 0.06], ['E', 350, 0.14]],
    filter: ['lowpass', 1800],
    gain: env(0.22, 0.01, 0.16),
    stop: 0.18,
  })),
  '🦄': [...horse, { at: 0.1, pitch: [2000, ['L', 3200, 0.3]], gain: env(0.12, 0.1, 0.4), stop: 0.42 }],
  '🐉': [
    {
      wave: 'sawtooth',
      pitch: [60, ['E', 200, 0.2], ['E', 40, 0.7]],
      filter: ['lowpass', 1200],
      gain: env(0.4, 0.06, 0.75),
      stop: 0.78,
    },
  ],
  '🦕': [{ pitch: [55, ['L', 75, 0.4], ['E', 45, 0.8]], gain: env(0.35, 0.08, 0.85), stop: 0.88 }],
  '🦉': calls([0, 0.25], n => ({
    pitch: [380 - 20 * n, ['L', 340 - 20 * n, 0.18]],
    gain: env(0.22, 0.04, 0.2),
    stop: 0.22,
  })),
  '🐒': calls(every(0.08, 5), n => ({
    wave: 'square',
    pitch: [400 + 60 * n, ['E', 300, 0.06]],
    filter: ['lowpass', 1400],
    gain: env(0.18, 0.01, 0.07),
    stop: 0.08,
  })),
  '🐍': [
    {
      noise: 0.3,
      filter: ['highpass', 4000],
      gain: [0, ['L', 0.18, 0.05], ['L', 0.12, 0.22], ['E', 0.001, 0.32]],
      stop: 0.34,
    },
  ],
  '🦩': [
    {
      wave: 'sawtooth',
      pitch: [500, ['E', 340, 0.18]],
      filter: ['lowpass', 1600],
      gain: env(0.22, 0.02, 0.22),
      stop: 0.24,
    },
  ],
  '🦚': [
    {
      wave: 'sawtooth',
      pitch: [700, ['L', 1100, 0.15], ['E', 600, 0.4]],
      filter: ['lowpass', 2200],
      gain: env(0.25, 0.03, 0.44),
      stop: 0.46,
    },
  ],
  '🦢': [
    {
      wave: 'sawtooth',
      pitch: [440, ['L', 600, 0.12], ['E', 380, 0.3]],
      gain: env(0.22, 0.03, 0.34),
      stop: 0.36,
    },
  ],
  '🦇': calls(every(0.05, 3), () => ({
    pitch: [4000, ['E', 2000, 0.04]],
    gain: env(0.15, 0.005, 0.045),
    stop: 0.05,
  })),

  '🐰': '🐇',
  '🐀': '🐭',
  '🦡': '🦝',
  '🦫': '🦝',
  '🪶': '🦋',
  '🪽': '🦋',
  '🐗': '🐖',
  '🐏': '🐑',
  '🦬': '🐄',
  '🦤': '🦃',
  '🦣': '🐘',
  '🐆': '🐯',
  '🐼': '🐻',
  '🐲': '🐉',
  '🦖': '🦕',
  '🦧': '🐒',
}

/** For whoever has no call of their own. */
export const genericPokeSound = (combo = 1): Layer[] => {
  // A combo of 1 starts at 370 Hz, climbs to 592 and drops to 185; a combo of 3 starts at 510,
  // climbs to 816 and drops to 255. Nothing limits the combo here.
  const pitch = 300 + 70 * combo
  // Built anew for each call, unlike the layers of the table, because the pitch depends on the
  // combo.
  return [
    {
      wave: 'triangle',
      pitch: [pitch, ['E', 1.6 * pitch, 0.08], ['E', 0.5 * pitch, 0.22]],
      gain: hit(0.22, 0.25),
      stop: 0.27,
    },
  ]
}

/**
 * Follows references until it meets layers: the rabbit's face leads to the rabbit, whose two
 * layers are returned. The combo is handed along but changes only the generic sound. References
 * must not form a circle, or this would call itself until the stack overflows.
 */
export function voiceOf(emoji: string, combo = 1): Layer[] {
  // The key must match exactly: an emoji with a variation selector and the same one without it are
  // different strings. A miss gives `undefined`, which the next line turns into the generic sound.
  const voice = ANIMAL_SOUNDS[emoji]
  return typeof voice === 'string' ? voiceOf(voice, combo) : (voice ?? genericPokeSound(combo))
}

/**
 * Five rising tones, each holding its pitch since its curve has no further points. They start 0.1
 * s apart but last 0.2 s, so each is still fading while the next one swells. The last starts at
 * 0.4 s, which makes the whole 0.6 s long. The list of pitches and the count given to `every` must
 * agree.
 */
export const jingle: Layer[] = calls(every(0.1, 5), n => ({
  wave: 'triangle',
  pitch: [[523, 659, 784, 1047, 1319][n]!],
  gain: env(0.25, 0.04, 0.18),
  stop: 0.2,
}))
