import { deviceKeys } from '#core/storage/device.ts'
import { sessionKeys } from '#core/storage/session.ts'

type Category = 'functional' | 'analytics' | 'marketing'

/** The cookie policy that is asked about. */
const VERSION = '1.0'

export const isAnswered = () => localStorage.getItem(deviceKeys.cookieAnswer) === VERSION

function buildAuthHeaders(): HeadersInit {
  const token = localStorage.getItem(sessionKeys.accessToken)
  const type = { 'Content-Type': 'application/json' }
  return token ? { ...type, Authorization: `Bearer ${token}` } : type
}

/** Goes to the page's own origin, whose cookies it is about. */
async function recordConsent(consent_type: Category, granted: boolean) {
  try {
    await fetch('/api/consent', {
      method: 'POST',
      headers: buildAuthHeaders(),
      body: JSON.stringify({ consent_type, granted }),
    })
  } catch (error) {
    console.warn('[CookieConsentBanner] Failed to record consent:', error)
  }
}

/** Ends once all were sent, whether or not they arrived. */
export const recordConsents = (consents: Partial<Record<Category, boolean>>) =>
  Promise.all(
    Object.entries(consents).map(([category, granted]) => recordConsent(category as Category, granted)),
  )

export function persistAnswer() {
  try {
    localStorage.setItem(deviceKeys.cookieAnswer, VERSION)
  } catch {}
}
