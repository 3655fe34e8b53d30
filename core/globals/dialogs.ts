export type DialogType = 'error' | 'success' | 'warning' | 'info'

export interface DialogOptions {
  confirmText?: string
  cancelText?: string
  showCancel?: boolean
  /** Takes the question away, which counts as a cancel: there is nothing left to decide. */
  signal?: AbortSignal
  /** Called before the promise settles. */
  onConfirm?: () => void
  onCancel?: () => void
}

/** Resolves with true when the user confirms, rejects with false when they cancel. */
type Ask = (message: string, title?: string, options?: DialogOptions) => Promise<true>

export interface DialogUtilsModule {
  show(message: string, title?: string, type?: DialogType, options?: DialogOptions): Promise<true>
  error: Ask
  success: Ask
  warning: Ask
  info: Ask
  confirm: Ask
}

declare global {
  interface Window {
    DialogUtils?: DialogUtilsModule
  }
}
