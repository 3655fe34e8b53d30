import type { ToastType } from '#core/globals/interface.ts'

/** Says something that has to be read; in a notice where the page has no dialogs. */
export function tell(kind: 'error' | 'warning', text: string, noticeType: ToastType = kind) {
  if (window.DialogUtils) void window.DialogUtils[kind](text)
  else window.ToastUtils?.show(text, noticeType)
}
