/*
 * Gives an administrator a step-up session in two calls, and sets up the authenticator. The
 * password earns an mfa_token, and that token together with a code earns the mfa_session_token
 * that guarded routes expect in the x-mfa-session header.
 */
import type {
  AuthenticatorSetup,
  AuthenticatorStatus,
  StepUpPassword,
  StepUpSession,
} from '#core/records/moderation.ts'
import { routes } from '../kit.ts'
import { needAdmin } from '../service/admin.ts'
import { confirmSecret, hasAuthenticator, offerSecret } from '../service/authenticator.ts'
import { endStepUps, proveCode, provePassword } from '../service/step-up.ts'

export default routes(on => {
  on.post('/api/admin/mfa/verify-password', { password: 'text' }, (ask): StepUpPassword => {
    needAdmin(ask.me)
    return { mfa_token: provePassword(ask, ask.body.password) }
  })
  on.post('/api/admin/mfa/verify-totp', { mfa_token: 'text', totp_code: 'text' }, (ask): StepUpSession => {
    needAdmin(ask.me)
    return { mfa_session_token: proveCode(ask, ask.body.mfa_token, ask.body.totp_code) }
  })

  on.get('/api/admin/mfa/status', ({ world, me }): AuthenticatorStatus => {
    needAdmin(me)
    return { mfa_enabled: hasAuthenticator(world, me) }
  })
  // Offering a secret doesn't switch anything on yet: the status stays false until confirm-setup
  // gets a matching code. After that, this route answers 409.
  on.get('/api/admin/mfa/setup', ({ world, me }): AuthenticatorSetup => {
    needAdmin(me)
    return { otpauth_uri: offerSecret(world, me) }
  })
  on.post('/api/admin/mfa/confirm-setup', { code: 'text' }, ({ world, me, body }) => {
    needAdmin(me)
    confirmSecret(world, me, body.code)
    return { success: true }
  })

  // Proofs end by themselves after half an hour; this doesn't wait for that.
  on.post('/local/end-step-ups', {}, ({ world }) => endStepUps(world), { open: true })
})
