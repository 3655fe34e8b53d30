import { cameByButton, holdWay } from '#core/page/own-way.ts'
import { askFirst } from '../modal/ask-first.ts'

/** Whether what this page's address asks for may begin: at once after a press of ours, else when the person says so. */
export async function isLinkWanted(title: string, message: string, confirmText: string): Promise<boolean> {
  if (cameByButton()) return true
  const isWanted = await askFirst(message, title, { confirmText })
  if (isWanted) holdWay()
  return isWanted
}
