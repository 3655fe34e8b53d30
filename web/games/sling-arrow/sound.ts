import { byId } from '../kit/dom.ts'
import { soundKit } from '../kit/sound.ts'
import { noiseBuffer, playBuffer, playVoice, type Voice } from './synth.ts'

const muteButton = byId('muteBtn')
// Not the music's own switch, which is kept beside it.
const { engine } = soundKit({ storageKey: 'slingSilent', muteButton })

interface Graph {
  ac: AudioContext
  /** All effects and the music go through here: the sound button closes it. */
  out: GainNode
}
let graph: Graph | undefined
const level = () => (engine?.isMuted() ? 0 : 1)
muteButton.addEventListener('click', () => {
  if (graph) graph.out.gain.value = level()
})

/** Where sounds are made; nothing before the first tap of the page. */
export function rAC(): Graph | undefined {
  const ac = engine?.context
  if (!ac) return
  if (!graph) {
    graph = { ac, out: ac.createGain() }
    graph.out.gain.value = level()
    graph.out.connect(ac.destination)
  }
  if (ac.state !== 'running' && !document.hidden) ac.resume().catch(() => {})
  return graph
}

/** A stopped context plays all that it was given at once when it comes back: one sound may wait, no more. */
let oneWaits = false
function play(...voices: Voice[]) {
  const now = rAC()
  if (!now) return
  const waits = now.ac.state !== 'running'
  if (waits && oneWaits) return
  oneWaits = waits
  for (const voice of voices) playVoice(now.ac, now.out, voice)
}

/** An arrow leaves; the longer the pull in pixels, the higher and louder. */
export function playSnap(pull: number) {
  const share = Math.min(pull / 200, 1)
  play({
    wave: 'triangle',
    f: 170 + 110 * share,
    to: { f: 55, at: 0.33 },
    volume: [0.45 * share, ['exp', 0.001, 0.38]],
    stop: 0.38,
  })
  const now = rAC()
  if (now?.ac.state !== 'running') return
  const gain = now.ac.createGain()
  gain.gain.setValueAtTime(0.45, now.ac.currentTime)
  gain.gain.exponentialRampToValueAtTime(0.001, now.ac.currentTime + 0.05)
  gain.connect(now.out)
  playBuffer(now.ac, gain, noiseBuffer(now.ac, 0.05, 1))
}

export const playStretch = (share: number) =>
  play({
    wave: 'triangle',
    f: 220 + 160 * share,
    to: { f: 140, at: 0.09 },
    volume: [0.12 + 0.08 * share, ['exp', 0.001, 0.09]],
    stop: 0.1,
  })

export function playHit() {
  const base = 380 + 380 * Math.random()
  play(
    { wave: 'sine', f: 170, to: { f: 38, at: 0.16 }, volume: [0.6, ['exp', 0.001, 0.16]], stop: 0.18 },
    {
      wave: 'square',
      f: base,
      to: { f: 0.35 * base, at: 0.18 },
      volume: [0.28, ['exp', 0.001, 0.18]],
      stop: 0.2,
      after: 0.02,
    },
  )
}

export const playCoin = () =>
  play(
    ...[880, 1318.5].map<Voice>((f, n) => ({
      wave: 'sine',
      f,
      volume: [0.001, ['lin', 0.22, 0.01], ['exp', 0.001, 0.25]],
      stop: 0.27,
      after: 0.07 * n,
    })),
  )

export const playFanfare = () =>
  play(
    ...[523.3, 659.3, 784, 1046.5].map<Voice>((f, n) => ({
      wave: 'square',
      f,
      volume: [0.001, ['lin', 0.25, 0.02], ['exp', 0.001, 0.35]],
      stop: 0.37,
      after: 0.09 * n,
    })),
  )

export const playFail = () =>
  play(
    ...[0, 0.18].map<Voice>(after => ({
      wave: 'sine',
      f: 110,
      to: { f: 50, at: 0.15 },
      volume: [0.3, ['exp', 0.001, 0.16]],
      stop: 0.18,
      after,
    })),
  )
