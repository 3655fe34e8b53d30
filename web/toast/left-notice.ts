import type { ToastType } from '#core/globals/interface.ts'
import { tabKeys } from '#core/storage/session.ts'

/** Leaves word for the page that comes next, since a notice on this one goes with it. */
export const leaveNotice = (text: string, type: ToastType = 'info') =>
  sessionStorage.setItem(tabKeys.notice, JSON.stringify([text, type]))

/** Says what was left, once. */
export function sayNotice() {
  const left = sessionStorage.getItem(tabKeys.notice)
  sessionStorage.removeItem(tabKeys.notice)
  if (left) window.ToastUtils?.showOnce(...(JSON.parse(left) as [string, ToastType]))
}
