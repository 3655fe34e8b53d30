/*
 * Runs the lobby's show, in which two coils play rounds against each other without any input.
 * `place` measures the stage, paints sky and title and prepares the two balls as pictures; `play`
 * moves the round's clock on by the given ms and draws coils, lamp and lightning. Both `playsIn`
 * and `play` read the layout that `place` stores, so `place` must run first. Rings, winner and
 * clock live in the closure and outlast a new layout.
 */
import { lobbyScene, type Stage } from '../kit/lobby-scene.ts'
import { picture } from '../kit/paint.ts'
import { driftingSparks } from './sparks.ts'
import { drawNight } from './storm.ts'
import { drawTitle, titleRatio } from './title.ts'
import { BLUE, drawBolt, drawHead, drawTower, headRadius, headY, MAGENTA } from './towers.ts'

/** One round, in ms: both wait, the lamp shows, somebody taps, lightning strikes the other one. */
const AT = { signal: 1300, tap: 1620, end: 2050, next: 2600 }
const COLOURS = [BLUE, MAGENTA] as const
const TARGET = 4

function layout({ width, free }: Stage, withTitle: boolean) {
  const onDesk = free.width < width
  const room = onDesk ? 0.84 * free.height : free.height
  const wide =
    withTitle || onDesk ? Math.min(0.84 * free.width, (0.6 * room) / titleRatio, onDesk ? 560 : 345) : 0
  const top = free.y + (onDesk ? 0.08 * room : 4)
  const base = free.y + room - 10
  // What the title leaves for the coils. With 390 by 400 free on a phone, the title is 0.84 * 390
  // = 327.6 wide and about 223 high, so about 155 remain and a ring is 155 / 8.4, roughly 18.
  const high = base - top - wide * titleRatio - 8
  // Where little room is left, the coils stand on either side of the words.
  const beside = high < 90 && wide > 0
  return {
    title: { x: free.x + (free.width - wide) / 2, y: top, width: wide },
    base,
    ring: Math.min((beside ? 0.5 * room : high) / 8.4, 26),
    xs: [0.5 - (beside ? 0.42 : 0.3), 0.5 + (beside ? 0.42 : 0.3)].map(share => free.x + share * free.width),
  }
}

/** The game plays itself: who taps first when the lamp turns green wins a ring; who taps at red loses one to the other. */
export function playLobby(withTitle: () => boolean) {
  let place: ReturnType<typeof layout>
  let heads: HTMLCanvasElement[] = []
  let time = 0
  let rings = [1, 2]
  let winner = 0
  let isTrap = false
  const sparks = driftingSparks()

  function nextRound() {
    time = 0
    // A full coil stays up until its round has ended; only then do both start from none.
    if (Math.max(...rings) >= TARGET) rings = [0, 0]
    winner = Math.random() < 0.5 ? 0 : 1
    isTrap = Math.random() < 0.3
  }

  return lobbyScene({
    place(surface, stage, layer) {
      layer.append(sparks)
      place = layout(stage, withTitle())
      const { title, ring, base } = place
      drawNight(surface, stage.width, stage.height, base + 10)
      if (title.width) drawTitle(surface, title.x, title.y, title.width)
      const radius = headRadius(ring)
      heads = COLOURS.map(colour =>
        picture(2 * radius, 2 * radius, head => drawHead(head, radius, radius, radius, colour)),
      )
    },
    playsIn({ width }) {
      const { base, ring } = place
      // One more radius stays free above the ball of a full coil, because the finger's circle
      // grows to 1.9 radii.
      const top = headY({ base, ring, rings: TARGET }) - 2 * headRadius(ring)
      return { x: 0, y: top, width, height: base + 4 - top }
    },
    play(surface, _, ms) {
      const before = time
      time += ms
      // Counts as the clock passes the tap, so a round gives one ring however long its frames are.
      if (before < AT.tap && time >= AT.tap) rings[winner]!++
      if (time > AT.next) nextRound()
      const { xs, base, ring } = place
      const radius = headRadius(ring)
      const ys = rings.map(count => headY({ base, ring, rings: count }))
      xs.forEach((x, n) => {
        drawTower(surface, { x, base, ring, rings: rings[n]!, colour: COLOURS[n]! })
        surface.drawImage(heads[n]!, x - radius, ys[n]! - radius, 2 * radius, 2 * radius)
      })
      // The lamp between them.
      const middle = (xs[0]! + xs[1]!) / 2
      const lamp = base - 2.4 * ring
      const isOn = time >= AT.signal && time < AT.end
      surface.fillStyle = '#0b0822'
      surface.beginPath()
      surface.arc(middle, lamp, 1.5 * ring, 0, 2 * Math.PI)
      surface.fill()
      surface.fillStyle = isOn ? (isTrap ? '#ff4d5e' : '#38e27b') : '#4b3f96'
      surface.beginPath()
      surface.arc(middle, lamp, 1.15 * ring, 0, 2 * Math.PI)
      surface.fill()
      if (time < AT.tap || time >= AT.end) return
      // A finger on the ball, and what it does.
      const tapper = isTrap ? 1 - winner : winner
      // Goes from 0 to 1: at 1835 ms it is 0.5, so circle and bolt are half faded and the circle
      // has 1.45 radii.
      const grown = (time - AT.tap) / (AT.end - AT.tap)
      surface.globalAlpha = 1 - grown
      surface.strokeStyle = '#ffffff'
      surface.lineWidth = 3
      surface.beginPath()
      surface.arc(xs[tapper]!, ys[tapper]!, radius * (1 + 0.9 * grown), 0, 2 * Math.PI)
      surface.stroke()
      drawBolt(surface, xs[winner]!, ys[winner]!, xs[1 - winner]!, ys[1 - winner]!, COLOURS[winner]!)
      // The surface keeps its alpha, so what is drawn next would be faded without this.
      surface.globalAlpha = 1
    },
  })
}
