/** The captcha service's page object, as far as we use it. */
export interface CaptchaService {
  /** Starts a challenge in an element and gives the id under which the service knows it. */
  render(place: HTMLElement, options: CaptchaOptions): string
  /** Drops the token and starts another challenge. */
  reset(id: string): void
  remove(id: string): void
}

export interface CaptchaOptions {
  sitekey: string
  theme: 'light' | 'dark'
  size?: 'flexible' | 'normal'
  /** Nothing shows unless the person has to do something. */
  appearance?: 'interaction-only'
  callback(token: string): void
  'error-callback'(): void
  'expired-callback'(): void
  'before-interactive-callback'?(): void
  'after-interactive-callback'?(): void
}

declare global {
  interface Window {
    turnstile?: CaptchaService
  }
}
