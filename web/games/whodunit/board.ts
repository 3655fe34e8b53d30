/*
 * Shows the suspects on the shared board, each opening a sheet on a click, and starts the
 * countdown, which ends in a verdict without a suspect.
 */
import { startCountdown } from './countdown.ts'
import { showVerdict } from './reveal.ts'
import { goScreen } from './screens.ts'
import { openSuspectSheet, renderSuspectsGrid } from './suspects.ts'

export const renderBoard = () =>
  renderSuspectsGrid('boardSuspects', {
    showPins: true,
    onClick: suspect => openSuspectSheet(suspect, { showPins: true }),
  })

export function enterSharedBoard() {
  startCountdown(() => showVerdict(null))
  renderBoard()
  goScreen('boardScreen')
}
