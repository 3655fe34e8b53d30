import { providerErrorText } from '#core/errors/provider-error.ts'
import type { AuthTokenResponse } from '#core/records/auth.ts'
import { startWebAuthSession } from '../native/web-auth.ts'
import { ProviderError } from './provider-error.ts'
import { readProviderReturn } from './provider-return.ts'

const failure = (step: string) => new ProviderError(`Sign in failed (${step}). Please try again.`)

/**
 * Shows the provider's page in an iPhone's own window for it. Nothing when the person has closed it, or when `leaving`
 * has ended the sign-in meanwhile: what is kept for the way back then belongs to the next one.
 */
export async function signInWithSession(
  address: string,
  leaving: AbortSignal,
): Promise<AuthTokenResponse | undefined> {
  let callback: string
  try {
    callback = await startWebAuthSession(address)
  } catch (error) {
    const { code, message } = error as { code?: string; message?: string }
    if (code === 'USER_CANCELLED' || /cancel/i.test(message ?? '')) return
    throw failure(`session: ${String(code || message || 'unknown').slice(0, 60)}`)
  }
  return leaving.aborted ? undefined : handleAuthSessionCallback(callback)
}

async function handleAuthSessionCallback(callback: string): Promise<AuthTokenResponse> {
  const result = await readProviderReturn(callback)
  if (!('failed' in result)) return result
  const { failed, reason = '' } = result
  const words = providerErrorText(reason) ?? (reason.length <= 120 ? reason : '')
  throw words ? new ProviderError(words) : failure(failed)
}
