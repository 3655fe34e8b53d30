/*
 * Builds the mirror in which two players' photos stand side by side. The mirror and its lamps are
 * made once per room; each new pair then only refills the glass, and the lamps are set separately
 * through light.
 */
import { element, icon } from '#web/frame/dom.ts'
import { mirrorFrame } from './mirror-frame.ts'

export interface Pair {
  p1Photo: string
  p2Photo: string
}

/** One player's photo; without a camera there is none. */
export function photo(address: string, label: string): HTMLElement {
  if (!address) return element('span', 'no-photo', icon('face'))
  const image = element('img')
  image.src = address
  image.alt = label
  return image
}

/** Both players side by side in the mirror. */
export function photoMirror(room: HTMLElement) {
  const glass = element('div', 'glass')
  const mirror = element('div', 'mirror', glass)
  room.replaceChildren(mirror)
  const frame = mirrorFrame(mirror)
  return {
    light: frame.light,
    show(pair: Pair, between: HTMLElement | string = '') {
      const sides = ([1, 2] as const).map(player => {
        const label = `Player ${player}`
        const caption = element('figcaption', '', label)
        return element('figure', `player-${player}`, photo(pair[`p${player}Photo`], label), caption)
      })
      // The lamps' canvas lies beside the glass, not in it, so it survives this. An empty between
      // is left out.
      glass.replaceChildren(...sides, ...(between ? [between] : []))
    },
  }
}
