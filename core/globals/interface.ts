export type ToastType = 'success' | 'error' | 'warning' | 'info'

export interface ToastUtilsModule {
  show(message: string, type?: ToastType, duration?: number): void
  showToast(message: string, type?: ToastType, duration?: number): void
  showOnce(message: string, type?: ToastType, duration?: number): void
  clear(): void
  processQueue(): void
  display(message: string, type: ToastType, duration: number): void
}

declare global {
  interface Window {
    ToastUtils?: ToastUtilsModule
  }
}
