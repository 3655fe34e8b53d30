/*
 * Plays endless background music that is computed from tables of notes, without sound files.
 * `begin` builds a small graph of gain nodes and runs four independent loops into it, for melody,
 * bass, drums and random chirps, and returns a function that fades them out. That function is kept
 * in `end`, which thereby also tells whether music is on; starting, stopping and the button's look
 * all follow from it.
 */
import { byId } from '../kit/dom.ts'
import { getCtx } from './sound.ts'
import { env, every, hit, type Layer, noiseBuffer, playLayer } from './synth.ts'

/**
 * Length of one melody note in seconds. The tables below are laid out on it, but the pauses of the
 * loops in `begin` are fixed numbers and have to be changed along with it.
 */
const NOTE = 0.22
/**
 * Frequencies in hertz. 32 notes of 0.22 s last 7.04 s, so the loop's 7160 ms leave a breath of
 * 120 ms before the next round.
 */
const MELODY = [
  523, 659, 784, 880, 784, 659, 523, 392, 440, 523, 659, 784, 880, 1047, 880, 784, 659, 784, 659, 523, 440,
  523, 659, 523, 392, 440, 523, 440, 392, 330, 392, 440,
]
/**
 * Each bass note lasts two melody notes: 8 × 0.44 s = 3.52 s, within the 3600 ms of its loop.
 */
const BASS = [261, 196, 220, 261, 196, 220, 261, 246]

const melody: Layer[] = MELODY.map((hz, n) => ({
  at: NOTE * n,
  wave: 'triangle',
  pitch: [hz],
  gain: env(0.55, 0.03, 0.84 * NOTE),
  stop: NOTE,
}))
const bass: Layer[] = BASS.map((hz, n) => ({
  at: 2 * NOTE * n,
  pitch: [hz],
  gain: env(0.48, 0.05, 0.78 * 2 * NOTE),
  stop: 2 * NOTE,
}))
/**
 * One round is four notes long, 4 × 0.22 s = 0.88 s, exactly the 880 ms after which its loop
 * repeats.
 */
const drums: Layer[] = [
  { pitch: [110, ['E', 38, 0.14]], gain: hit(0.42, 0.22), stop: 0.26 },
  ...every(NOTE, 4).map<Layer>(at => ({
    at,
    noise: 0.04,
    filter: ['highpass', 8000],
    gain: hit(0.08, 0.032),
    stop: 0.05,
  })),
]
/**
 * Built anew for each round so that no two need sound alike: it starts between 1200 and 1950 Hz,
 * rises to 1.35 times that and returns. A start at 1500 Hz, for example, peaks at 2025 Hz.
 */
function chirp(): Layer[] {
  const hz = 1200 + 750 * Math.random()
  return [{ pitch: [hz, ['L', 1.35 * hz, 0.1], ['L', hz, 0.22]], gain: env(0.06, 0.04, 0.28), stop: 0.32 }]
}

/** Four loops on their own clocks; returns what ends them. */
function begin(context: AudioContext): () => void {
  // Makes a gain node that feeds all the given nodes. Targets must exist first, so the graph is
  // built from the output backwards.
  const gain = (value: number, ...into: AudioNode[]) => {
    const node = context.createGain()
    node.gain.value = value
    for (const next of into) node.connect(next)
    return node
  }
  // Everything passes through this node, so fading it alone silences all four loops and the
  // reverb.
  const master = gain(0.16, context.destination)
  const reverb = context.createConvolver()
  reverb.buffer = noiseBuffer(context, 1.4, 2, 2)
  reverb.connect(gain(0.22, master))
  // The melody goes out both directly and through the reverb, the bass only directly.
  const [melodyOut, bassOut] = [gain(0.46, master, reverb), gain(0.26, master)]

  const timers = new Set<ReturnType<typeof setTimeout>>()
  // `pauseMs` counts from the start of one round to the start of the next, so it must cover the
  // phrase or rounds overlap. The first round is scheduled even if the context is not running yet;
  // later ones are skipped while it is stopped, but the clock goes on, so the music returns by
  // itself.
  const loop = (into: AudioNode, phrase: () => Layer[], pauseMs: () => number, first = true) => {
    // A context that is stopped for a hidden page would play all rounds at once afterwards.
    if (first || context.state === 'running')
      for (const layer of phrase()) playLayer(context, into, layer, context.currentTime)
    const timer = setTimeout(() => {
      // A timer that has fired leaves the set, which therefore holds just the one pending timer of
      // each loop.
      timers.delete(timer)
      loop(into, phrase, pauseMs, false)
    }, pauseMs())
    timers.add(timer)
  }
  loop(
    melodyOut,
    () => melody,
    () => 7160,
  )
  loop(
    bassOut,
    () => bass,
    () => 3600,
  )
  loop(
    master,
    () => drums,
    () => 880,
  )
  loop(master, chirp, () => 900 + 2400 * Math.random())
  return () => {
    timers.forEach(clearTimeout)
    const now = context.currentTime
    // Pins the present value as the start of the ramp. An exponential ramp cannot reach zero,
    // hence the 0.001 as its end.
    master.gain.setValueAtTime(master.gain.value, now)
    master.gain.exponentialRampToValueAtTime(0.001, now + 0.3)
    // What was scheduled already ends with it.
    setTimeout(() => master.disconnect(), 400)
  }
}

const button = byId('musicBtn')
let end: (() => void) | undefined

function show(on: boolean) {
  button.querySelector('.sign')!.textContent = on ? '🎵' : '🔇'
  button.ariaPressed = String(on)
}

export function startMusic() {
  const context = getCtx()
  // A second start would lay another set of loops over the first, and only one of them could be
  // stopped.
  if (end || !context) return
  try {
    end = begin(context)
    show(true)
  } catch {}
}

function stopMusic() {
  try {
    end?.()
  } catch {}
  // Cleared even if the fade failed, so that the next press starts afresh. A new start builds its
  // own graph and does not disturb one that is still fading.
  end = undefined
  show(false)
}

export const toggleMusic = () => (end ? stopMusic() : startMusic())
