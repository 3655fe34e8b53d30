import type { Provider } from '#core/look/provider-marks.ts'
import { apiBase, postForm, type Sending, sendForm } from './request.ts'

// Nobody is signed in yet: these go past the shared helper, which looks after a session.

export const sendSignIn = (
  fields: { email: string; password: string; fingerprint: string; turnstile_token?: string },
  sending: Sending,
) => postForm('/api/auth/login', fields, sending)

export const sendSecondFactor = (
  fields: { pending_id: string; code: string; fingerprint: string },
  sending: Sending,
) => postForm('/api/auth/mfa/verify', fields, sending)

export const sendAppleIdentity = (fields: { identity_token: string; full_name?: string }, sending: Sending) =>
  sendForm('/api/auth/oauth/apple/native', fields, sending)

/** Where the sign-in at a provider begins. The backend leads on from there. */
export const authorizeAt = (provider: Provider, query: URLSearchParams) =>
  `${apiBase()}/api/auth/${provider}/authorize?${query}`

export const askForResetLink = (fields: object, sending: Sending) =>
  sendForm('/api/auth/forgot-password', fields, sending)
export const setNewPassword = (fields: object, sending: Sending) =>
  sendForm('/api/auth/reset-password', fields, sending)
