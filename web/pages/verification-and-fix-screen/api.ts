import type { IdVerificationStatus } from '#core/records/verification.ts'
import { directRequest } from '#web/http/direct.ts'

/** How the check of one's document stands; null when that can't be told. */
export async function readDocumentStatus(): Promise<Partial<IdVerificationStatus> | null> {
  const reply = await directRequest('/api/verify/user-status').catch(() => null)
  return reply?.ok ? reply.json().catch(() => null) : null
}

/** Clears the refused photos away. With the cookie: whoever joins in steps has no token yet. */
export async function resetDocument() {
  const reply = await directRequest('/api/verify/reset', {
    method: 'POST',
    credentials: 'include',
    headers: { 'Content-Type': 'application/json' },
  })
  if (reply.ok) return
  const { detail } = Object(await reply.json().catch(() => null))
  throw Object.assign(new Error('Refused'), { status: reply.status, detail })
}
