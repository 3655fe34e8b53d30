import { element } from '#web/frame/dom.ts'
import type { Point } from '../kit/effects.ts'
import { BEAM, beamOf, hands, type Sitter, TORCHES } from './sprites.ts'
import { VILLA, WINDOWS } from './villa.ts'

/** Where both detectives hold their torches, in the villa's units. */
export const HANDS = [
  { x: 36, y: 214 },
  { x: VILLA.width - 36, y: 214 },
] as const

export const middleOf = (window: number): Point => {
  const { x, y, width, height } = WINDOWS[window]!
  return { x: x + width / 2, y: y + height / 2 }
}

function windowOf({ dark, lit, caught }: Sitter, n: number) {
  dark.className = 'dark'
  lit[0].className = 'lit-a'
  lit[1].className = 'lit-b'
  caught.className = 'in-light'
  const raised = hands()
  raised.className = 'raised'
  const made = element('div', 'window', element('div', 'sitter', dark, ...lit, caught), raised)
  const { x, y, width, height } = WINDOWS[n]!
  Object.assign(made.style, { left: `${x}px`, top: `${y}px`, width: `${width}px`, height: `${height}px` })
  return made
}

/** Page elements that only move and fade, once a beat: between two beats the lobby is a still picture. */
export function searchScene(people: Sitter[]) {
  const windows = people.map(windowOf)
  const beams = TORCHES.map((colour, n) => {
    const beam = beamOf(colour)
    const { x, y } = HANDS[n]!
    beam.className = 'beam'
    Object.assign(beam.style, { left: `${x}px`, top: `${y}px` })
    return beam
  })
  return {
    root: element('div', 'search', ...windows, ...beams),
    /** Each torch shines at one of the windows. */
    show(found: [number, number]) {
      const [a, b] = found
      windows.forEach((window, n) => {
        const state = n !== a && n !== b ? '' : a === b ? 'caught' : n === a ? 'found a' : 'found b'
        window.className = `window ${state}`
      })
      beams.forEach((beam, n) => {
        const [hand, to] = [HANDS[n]!, middleOf(found[n]!)]
        const [dx, dy] = [to.x - hand.x, to.y - hand.y]
        // The shorter way round for the one that points to the left.
        const turn = n ? Math.atan2(-dy, -dx) + Math.PI : Math.atan2(dy, dx)
        beam.style.transform = `rotate(${turn}rad) scaleX(${Math.hypot(dx, dy) / BEAM})`
      })
    },
  }
}
