import { closeDisagree, dropVotes } from './accusation.ts'
import { closeRolePicker, hideMyClues } from './own-clues.ts'
import { closeSuspectSheet } from './suspects.ts'

/** Whatever lies above the screen goes, and with it votes that were not settled. */
export function closeLayers() {
  dropVotes()
  for (const close of [closeDisagree, closeRolePicker, closeSuspectSheet, hideMyClues]) close()
}
