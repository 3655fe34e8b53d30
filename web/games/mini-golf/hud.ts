import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { HOLES } from './course.ts'
import { holeOf, type Round, totalStrokes } from './round.ts'
import { cardClass } from './scoring.ts'

const show = (id: string, on: boolean) => byId(id).classList.toggle('hidden', !on)

export function updateHud(round: Round) {
  setText(byId('holeNum'), round.holeIdx + 1)
  setText(byId('holePar'), holeOf(round).par)
  setText(byId('holeStrokes'), round.sim.strokes)
  setText(byId('totalStrokes'), totalStrokes(round))
}

export interface Opponent {
  name: string
  tint: string
  /** "12 · H4" */
  info: string
}
/** The opponent's pill: nobody without one. */
export function showOpponent(opponent?: Opponent) {
  show('peerHud', !!opponent)
  if (!opponent) return
  setText(byId('peerName'), opponent.name.toUpperCase())
  setText(byId('peerInfo'), opponent.info)
  byId('peerHud').style.setProperty('--tint', opponent.tint)
}

const FLOAT_MS = 2200
let floating: ReturnType<typeof setTimeout> | undefined
/** A line that stays for a moment; the next one takes its place. */
export function floatText(text: string) {
  clearTimeout(floating)
  byId('floatLine').textContent = text
  show('floatLine', true)
  floating = setTimeout(() => show('floatLine', false), FLOAT_MS)
}

export type Tone = 'good' | 'ace' | 'bad' | ''
export function showBanner(title: string, subtitle: string, tone: Tone) {
  setText(byId('bannerTitle'), title)
  setText(byId('bannerSub'), subtitle)
  const banner = byId('banner')
  banner.className = 'hidden'
  // Begins the pop anew.
  void banner.offsetWidth
  banner.className = tone
}
export const hideBanner = () => show('banner', false)

let hinted = false
export const showHint = () => show('hintLine', !hinted)
export function dismissHint() {
  hinted = true
  show('hintLine', false)
}

/** A flag on the horizon for each hole that is over, in the colour of its score. */
export function plantFlags({ holeScores }: Round) {
  const row = byId('flags')
  if (!row.children.length) row.append(...HOLES.map(() => element('li')))
  ;[...row.children].forEach((flag, n) => {
    flag.className = cardClass(n, holeScores[n])
  })
}
