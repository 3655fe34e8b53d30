import type { ModerationAlert } from '#core/records/moderation.ts'
import type { OwnProfile } from '#core/records/profile.ts'

/** What the console fetch rejects with after a refusal that isn't about the session. */
export interface AdminFetchErrorShape extends Error {
  status: number
  /** As it came: a text, a record or a list. */
  detail?: unknown
  rawDetail?: unknown
}

export interface AdminAuthModule {
  /** The administrator who is signed in; null when the page must not go on. */
  ensureAdmin(): Promise<OwnProfile | null>
}

/** Keeps the proof that an administrator has given of themselves, for this tab. */
export interface AdminMFAModule {
  getSessionToken(): string | null
  setSessionToken(token: string | null | undefined): void
  clearSessionToken(): void
}

export interface AdminUtilsModule {
  getAPI(): string
  getToken(): string
  // The replies' shapes are the callers' own records.
  adminFetch<T = unknown>(path: string, options?: RequestInit): Promise<T>
  relativeTime(date: string | null | undefined): string
  formatDate(date: string | null | undefined): string
  /** Whether the page is dark now. */
  toggleTheme(): boolean
  logout(): void
}

export interface AdminPJAXModule {
  /** Takes the application of the page that shows: it ends when another one is put in its place. */
  register(app: { unmount(): void }): void
  navigate(address: string): Promise<void>
}

/** An alert as the feed shows it. Alerts come from outside: any field may be missing. */
export type ModerationPulseItem = Partial<
  Omit<Extract<ModerationAlert, { type: 'new_report' }>, 'type'> &
    Omit<Extract<ModerationAlert, { type: 'ai_action' }>, 'type'>
> & { id: number; type?: string; ts_display: string }

/** What a page lends to the feed. */
export interface PulsePage {
  pulseFeed: ModerationPulseItem[]
  pulseConnected: boolean
}
export interface ModerationPulseModule {
  init(page: PulsePage): void
  destroy(): void
}

declare global {
  interface Window {
    AdminAuth?: AdminAuthModule
    AdminMFA?: AdminMFAModule
    AdminUtils?: AdminUtilsModule
    AdminPJAX?: AdminPJAXModule
    ModerationPulse?: ModerationPulseModule
  }
}
