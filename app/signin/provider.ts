import { useHaptics } from '../native/haptics.ts'

export const providers = { google: 'Google', facebook: 'Facebook', apple: 'Apple' } as const
export type Provider = keyof typeof providers

/** Too many attempts: seconds until the next one, when the backend says. */
export interface ProviderPause {
  rateLimited: true
  retryAfterSeconds: number | null
}
export type OnProviderError = (message: string, pause?: ProviderPause) => void

/** Signing in with an account of somebody else's. It isn't built yet and says so. */
export function useOAuth() {
  async function start(provider: Provider, onError: OnProviderError): Promise<void> {
    void useHaptics().tap()
    onError(`${providers[provider]} Sign In isn't available yet.`)
  }
  return { start, cleanup: () => {} }
}
