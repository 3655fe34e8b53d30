import { service } from '../page/service.ts'
import { atSessionEnd } from '../page/session-end.ts'
import type { ConsentRecord } from '../records/verification.ts'
import { sessionKeys } from '../storage/session.ts'

const CONSENT = '/api/consent'

/** What the person has said, as far as anybody has asked. */
let agreed: Promise<boolean> | undefined
atSessionEnd(() => {
  agreed = undefined
})

async function read(): Promise<boolean> {
  // Who joins in steps has no session yet, and is asked.
  if (!localStorage.getItem(sessionKeys.accessToken)) return false
  const reply = await service.get<{ consents?: ConsentRecord[] } | null>(CONSENT)
  const consent = reply?.consents?.find(({ consent_type }) => consent_type === 'biometric')
  return !!consent?.granted && !consent.withdrawn
}

/** Whether the person has agreed to scans of their face. Never rejects: without an answer nobody has agreed. */
export function hasFaceConsent(): Promise<boolean> {
  agreed ??= read()
  const asked = agreed
  return asked.catch(() => {
    if (agreed === asked) agreed = undefined
    return false
  })
}

export async function grantFaceConsent(): Promise<void> {
  const asked = agreed
  await service.post(CONSENT, { consent_type: 'biometric', granted: true })
  // Somebody else may have signed in meanwhile.
  if (agreed === asked) agreed = Promise.resolve(true)
}
