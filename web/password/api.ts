/*
 * Makes the requests behind a forgotten password: asking for a link, asking whether one may be
 * asked for, and setting the new password. They hand back the bare response, so the caller has to
 * look at its status.
 */
import { apiBase } from '#web/http/api-base.ts'

/**
 * `fetch` resolves for a refusal such as 429 as well; it rejects when the network fails or
 * `signal` aborts.
 */
const post = (path: string, body: unknown, signal: AbortSignal) =>
  fetch(apiBase('local') + path, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
    signal,
  })

export const askForResetLink = (
  request: { email: string; turnstile_token: string | null },
  signal: AbortSignal,
) => post('/api/auth/forgot-password', request, signal)

/** Whether another link may be asked for. Asking this doesn't count. */
export const askForResetLimit = (email: string, signal: AbortSignal) =>
  fetch(`${apiBase('local')}/api/auth/forgot-password/rate-limit-status?email=${encodeURIComponent(email)}`, {
    headers: { 'Content-Type': 'application/json' },
    signal,
  })

export const sendNewPassword = (
  request: { token: string; new_password: string; confirm_password: string; turnstile_token: string | null },
  signal: AbortSignal,
) => post('/api/auth/reset-password', request, signal)
