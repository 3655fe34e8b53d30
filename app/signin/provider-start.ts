import { type Provider, providers } from '#core/look/provider-marks.ts'
import { isNative } from '../native/phone.ts'
import { authorizeAt } from './api.ts'
import { ProviderError, pauseFrom } from './provider-error.ts'
import { createOAuthState, createPkcePair, keepVerifier } from './provider-handoff.ts'

/** Milliseconds for a look whether the provider can be used. */
const PATIENCE = 3000

/** Makes the address that leads to the provider's page, and what is kept here until the way back. */
export async function authorizeAddress(provider: Provider, leaving: AbortSignal): Promise<string> {
  const query = new URLSearchParams(isNative() ? { platform: 'mobile' } : {})
  query.set('state', createOAuthState())
  try {
    const { verifier, challenge } = await createPkcePair()
    if (leaving.aborted) return ''
    keepVerifier(verifier)
    query.set('code_challenge', challenge)
    query.set('code_challenge_method', 'S256')
  } catch {
    // Pages without a secure address can't make one; the state protects the way back by itself.
  }
  const address = authorizeAt(provider, query)
  await look(address, providers[provider])
  return address
}

/** Only a clear no counts. On a slow network the provider's page may still open. */
async function look(address: string, name: string) {
  const signal = AbortSignal.timeout(PATIENCE)
  const reply = await fetch(address, { redirect: 'manual', signal }).catch(() => undefined)
  if (reply?.status === 503) throw new ProviderError(`${name} Sign In isn't available yet.`)
  if (reply?.status === 429) throw pauseFrom((await reply.json().catch(() => null))?.detail)
}
