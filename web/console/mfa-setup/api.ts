import { send } from '../frame/admin-fetch.ts'

// What is refused here is said here: nobody is sent to sign in, even when the session was the reason.

export const askStatus = () => send('/api/admin/mfa/status')
export const askSetup = () => send('/api/admin/mfa/setup')
export const sendCode = (code: string) =>
  send('/api/admin/mfa/confirm-setup', { method: 'POST', body: JSON.stringify({ code }) })
