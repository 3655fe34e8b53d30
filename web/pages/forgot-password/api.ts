/*
 * Posts the request for a reset link. A refusal by status still resolves, so the caller has to
 * look at the response.
 */
import { apiBase } from '#web/http/api-base.ts'

export const askForResetLink = (
  request: { email: string; turnstile_token: string | null },
  signal: AbortSignal,
) =>
  fetch(`${apiBase('local')}/api/auth/forgot-password`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(request),
    signal,
  })
