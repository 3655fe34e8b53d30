import { deafAtFirst } from '#core/page/deaf-at-first.ts'
import { cameByButton, holdWay } from '#core/page/own-way.ts'
import { askFirst } from '../modal/ask-first.ts'

/** Whether what this page's address asks for may begin: at once after a press of ours, else when the person says so. */
export async function isLinkWanted(title: string, message: string, confirmText: string): Promise<boolean> {
  if (cameByButton()) return true
  const answer = askFirst(message, title, { confirmText })
  // It comes unasked.
  const card = document.querySelector<HTMLElement>('#dialog-container .card')
  if (card) deafAtFirst(card)
  const isWanted = await answer
  if (isWanted) holdWay()
  return isWanted
}
