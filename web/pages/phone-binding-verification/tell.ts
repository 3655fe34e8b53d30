import type { ToastType } from '#core/globals/interface.ts'

/** Says something that has to be read, and resolves once it was; in a notice where the page has no dialogs. */
export async function tell(kind: 'error' | 'warning', text: string, noticeType: ToastType = kind) {
  if (window.DialogUtils) await window.DialogUtils[kind](text).catch(() => {})
  else window.ToastUtils?.show(text, noticeType)
}
