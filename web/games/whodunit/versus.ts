import { whenParsed } from '../kit/dom.ts'
import { drawCells } from './cells.ts'

/** In a match each phone plays a game of its own; the overlay shows who pins more, and who finds the killer. */
const overlay = () => (window.MultiplayerOverlay?.isActive() ? window.MultiplayerOverlay : undefined)

whenParsed(() => overlay()?.dress({ drawScores: drawCells }))

export const reportPins = (count: number) => overlay()?.update(count)
export const reportVerdict = (isSolved: boolean) => overlay()?.finish(isSolved ? 1 : 0)
