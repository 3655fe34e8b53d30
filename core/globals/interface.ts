/*
 * Types the toast and avatar helpers and the shared `stacking` and `appTheme` values as optional
 * globals of the window, so a caller has to allow for each being absent.
 */
import type { appTheme } from '#core/look/app-theme.ts'
import type { stacking } from '#core/look/stacking.ts'

export type ToastType = 'success' | 'error' | 'warning' | 'info'

export interface ToastUtilsModule {
  show(message: string, type?: ToastType, duration?: number): void
  showToast(message: string, type?: ToastType, duration?: number): void
  showOnce(message: string, type?: ToastType, duration?: number): void
  clear(): void
  processQueue(): void
  /**
   * Unlike with `show`, type and duration can't be left out here.
   */
  display(message: string, type: ToastType, duration: number): void
}

export interface AvatarUtilsModule {
  /** An address that the page can load, or null where there is no picture. */
  resolveAvatarUrl(url: unknown): string | null
  /**
   * Null or no name still gives a string, as in the two methods below.
   */
  getInitials(name?: string | null): string
  getAvatarColor(name?: string | null): string
  getAvatarGradient(name?: string | null): string
}

declare global {
  interface Window {
    ToastUtils?: ToastUtilsModule
    AvatarUtils?: AvatarUtilsModule
    ZIndex?: typeof stacking
    APP_THEME?: typeof appTheme
  }
}
