import { atSessionEnd } from '../page/session-end.ts'
import { sessionKeys } from '../storage/session.ts'
import { fetchConsents, grantBiometric } from './api.ts'

/** What the person has said, as far as anybody has asked. */
let agreed: Promise<boolean> | undefined
atSessionEnd(() => {
  agreed = undefined
})

async function read(): Promise<boolean> {
  // Who joins in steps has no session yet, and is asked.
  if (!localStorage.getItem(sessionKeys.accessToken)) return false
  const consent = (await fetchConsents()).find(({ consent_type }) => consent_type === 'biometric')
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
  await grantBiometric()
  // Somebody else may have signed in meanwhile.
  if (agreed === asked) agreed = Promise.resolve(true)
}
