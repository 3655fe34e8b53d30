import type { DialogOptions } from '#core/globals/dialogs.ts'
import { deafAtFirst } from '#core/page/deaf-at-first.ts'

/** Whether the person is sure. The second tap of a double one, which was meant for what led here, is no answer. */
export async function askFirst(
  message: string,
  title: string | undefined,
  options: DialogOptions,
): Promise<boolean> {
  if (!window.DialogUtils) return window.confirm(message)
  const answer = window.DialogUtils.confirm(message, title, options).catch(() => false)
  const card = document.querySelector<HTMLElement>('#dialog-container .card')
  if (card) deafAtFirst(card)
  return answer
}
