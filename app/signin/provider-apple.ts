/*
 * Turns Apple's native dialog and the backend's answer into a token reply, undefined for a closed
 * dialog or an abandoned screen, or a ProviderError whose message can be shown.
 */
import { shortText } from '#core/errors/short-text.ts'
import type { AuthTokenResponse } from '#core/records/auth.ts'
import { askApple } from '../native/web-auth.ts'
import { parseRateLimit } from '../session/useApi.ts'
import { sendAppleIdentity } from './api.ts'
import { ProviderError, pauseFrom } from './provider-error.ts'

const FAILED = 'Apple Sign In failed. Please try again.'

/** Signs in through Apple's own dialog on an iPhone. Nothing when the person has closed it. */
export async function signInWithAppleNative(leaving: AbortSignal): Promise<AuthTokenResponse | undefined> {
  try {
    const { identityToken, givenName, familyName } = await askApple()
    // The dialog may outlast the screen that opened it; its token is then not sent.
    if (leaving.aborted) return
    if (!identityToken) throw new ProviderError(FAILED)
    const full_name = [givenName, familyName].filter(Boolean).join(' ') || undefined
    const headers = {
      'X-Device-Fingerprint': window.AppConfig?.getDeviceFingerprint?.() || '',
      'X-Platform': 'mobile',
    }
    const fields = { identity_token: identityToken, full_name }
    return await readReply(await sendAppleIdentity(fields, { headers, leaving }))
  } catch (error) {
    // Goes before the search for a cancellation, which would otherwise swallow a refusal whose
    // text happens to contain "cancel".
    if (error instanceof ProviderError) throw error
    const { code, message } = error as { code?: unknown; message?: string }
    if (/1001|cancel|dismiss/i.test(`${code} ${message}`)) return
    throw new ProviderError(shortText(message, FAILED))
  }
}

async function readReply(reply: Response): Promise<AuthTokenResponse> {
  if (reply.status === 503) throw new ProviderError("Apple Sign In isn't available yet.")
  // An unreadable body becomes an empty object, so the checks below can read its fields.
  const body = Object(await reply.json().catch(() => null))
  // Has to precede the general refusal, which would lose the waiting time.
  if (parseRateLimit(reply.status, body)) throw pauseFrom(body.detail)
  if (!reply.ok) throw new ProviderError(shortText(body.detail, FAILED))
  // A reply that asks for a second factor is complete without an access token.
  if (!body.access_token && !body.mfa_required) throw new ProviderError(FAILED)
  return body
}
