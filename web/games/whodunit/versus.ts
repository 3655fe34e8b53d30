import { whenParsed } from '../kit/dom.ts'
import { drawCells } from './cells.ts'

/** In a match each phone plays a game of its own; the overlay shows who pins more, and who finds the killer. */
const overlay = () => (window.MultiplayerOverlay?.isActive() ? window.MultiplayerOverlay : undefined)

whenParsed(() => {
  overlay()?.dress({ drawScores: drawCells })
  // Pins are no result: whoever opens the page anew in the middle of a search has not solved it.
  if (overlay()?.kept()) reportVerdict(false)
})

export function reportPins(count: number) {
  overlay()?.keep(true)
  overlay()?.update(count)
}
export const reportVerdict = (isSolved: boolean) => overlay()?.finish(isSolved ? 1 : 0)
