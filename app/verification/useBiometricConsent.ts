/*
 * Finds out whether the person agreed to face scans and remembers it until the session ends.
 * Callers that come while the question is open share one request.
 */
import { atSessionEnd } from '#core/page/session-end.ts'
import { sameSession } from '../session/same-session.ts'
import { grantFaceScans, readConsents } from './api.ts'

/** Whether the person agreed to face scans; undefined until somebody asks. */
let known: boolean | undefined
let asking: Promise<boolean> | null = null

atSessionEnd(() => {
  known = undefined
  asking = null
})

async function ask(): Promise<boolean> {
  const isSame = sameSession()
  const agreed = await readConsents()
    .then(consents => {
      const consent = consents.find(({ consent_type }) => consent_type === 'biometric')
      return !!consent?.granted && !consent.withdrawn
    })
    .catch(() => false)
  // An answer from an ended session isn't kept. A consent granted while the question was open wins
  // over the older answer, as only an unset value is filled.
  if (isSame()) known ??= agreed
  return agreed
}

/** Never rejects: without an answer nobody has agreed. */
async function hasConsent(): Promise<boolean> {
  if (known !== undefined) return known
  asking ??= ask()
  return asking
}

async function grantConsent(): Promise<void> {
  const isSame = sameSession()
  await grantFaceScans()
  if (isSame()) known = true
}

export const useBiometricConsent = () => ({ hasConsent, grantConsent })
