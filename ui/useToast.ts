import type { ToastType } from '#core/globals/interface.ts'

export type { ToastType }

/** Queued: one toast shows at a time. */
function show(message: string, type: ToastType = 'info', duration?: number) {
  if (window.ToastUtils) window.ToastUtils.show(message, type, duration)
  else console.log(`[Toast ${type}] ${message}`)
}

/** Takes the place of every toast that shows or waits. */
function showOnce(message: string, type: ToastType = 'info', duration?: number) {
  if (window.ToastUtils?.showOnce) window.ToastUtils.showOnce(message, type, duration)
  else show(message, type, duration)
}

const clear = () => window.ToastUtils?.clear?.()

export const useToast = () => ({ show, showOnce, clear })
