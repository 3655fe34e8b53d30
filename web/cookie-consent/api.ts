import { sessionKeys } from '#core/storage/session.ts'

export type Category = 'functional' | 'analytics' | 'marketing'

/** Goes to the page's own origin, whose cookies it is about. */
export async function recordConsent(consent_type: Category, granted: boolean) {
  const token = localStorage.getItem(sessionKeys.accessToken)
  const reply = await fetch('/api/consent', {
    method: 'POST',
    headers: {
      'Content-Type': 'application/json',
      ...(token && { Authorization: `Bearer ${token}` }),
    },
    body: JSON.stringify({ consent_type, granted }),
    // An answer is often followed by a page change.
    keepalive: true,
  })
  if (!reply.ok) throw new Error(`Refused with ${reply.status}`)
}
