import { sessionKeys } from '#core/storage/session.ts'

// What this device keeps while somebody is at a provider's page. It tells a sign-in that was begun here from one
// that was slipped in from elsewhere.

const { oauthState, oauthStateExpiry, oauthCodeVerifier } = sessionKeys
/** Milliseconds for the way to the provider and back. */
const LIFETIME = 600_000

const random = (count: number) => crypto.getRandomValues(new Uint8Array(count))
const base64url = (bytes: Uint8Array) =>
  btoa(String.fromCharCode(...bytes)).replace(/[+/=]/g, sign => ({ '+': '-', '/': '_' })[sign] ?? '')

/** Makes and keeps a new state. There is no weaker way: without good random numbers it throws. */
export function createOAuthState(): string {
  const state = Array.from(random(16), byte => byte.toString(16).padStart(2, '0')).join('')
  try {
    localStorage.setItem(oauthState, state)
    localStorage.setItem(oauthStateExpiry, String(Date.now() + LIFETIME))
  } catch {
    // Without it the way back ends in the check of the state.
  }
  return state
}

/** RFC 7636, method S256. */
export async function createPkcePair(): Promise<{ verifier: string; challenge: string }> {
  const verifier = base64url(random(32))
  return { verifier, challenge: await challengeOf(verifier) }
}
async function challengeOf(verifier: string): Promise<string> {
  return base64url(new Uint8Array(await crypto.subtle.digest('SHA-256', new TextEncoder().encode(verifier))))
}
export const keepVerifier = (verifier: string) => localStorage.setItem(oauthCodeVerifier, verifier)

export function clearOAuthHandoff(): void {
  for (const key of [oauthState, oauthStateExpiry, oauthCodeVerifier]) localStorage.removeItem(key)
}

export const isHandoffUnderWay = (): boolean => Date.now() <= Number(localStorage.getItem(oauthStateExpiry))

/**
 * Whether a sign-in comes back with the state that it left with. Each state is good for one return; whatever comes with
 * another one uses up nothing.
 */
export function consumeOAuthState(received: string | null | undefined): boolean {
  try {
    const kept = localStorage.getItem(oauthState)
    const expiry = localStorage.getItem(oauthStateExpiry)
    if (!received || !kept || !isSame(received, kept)) return false
    localStorage.removeItem(oauthState)
    localStorage.removeItem(oauthStateExpiry)
    return expiry === null || Date.now() <= Number(expiry)
  } catch {
    return false
  }
}

/** Whether the challenge that came back belongs to the kept verifier. One that doesn't come back says nothing. */
export async function checkPkceEcho(challenge: string | null | undefined): Promise<boolean> {
  try {
    const verifier = localStorage.getItem(oauthCodeVerifier)
    localStorage.removeItem(oauthCodeVerifier)
    return !challenge || (!!verifier && isSame(challenge, await challengeOf(verifier)))
  } catch {
    return !challenge
  }
}

/** Takes as long for a near miss as for a wild guess. */
function isSame(one: string, other: string): boolean {
  if (one.length !== other.length) return false
  let difference = 0
  for (let i = 0; i < one.length; i++) difference |= one.charCodeAt(i) ^ other.charCodeAt(i)
  return difference === 0
}
