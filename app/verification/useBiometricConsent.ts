import { grantFaceScans, readConsents } from './api.ts'

/** Whether the person agreed to face scans; undefined until somebody asks. */
let known: boolean | undefined
let asking: Promise<boolean> | null = null
/** Counts the sign-outs: what was asked or saved before one says nothing about the next person. */
let person = 0

window.addEventListener('lu:logout', () => {
  person++
  known = undefined
  asking = null
})

async function ask(): Promise<boolean> {
  const asked = person
  const agreed = await readConsents()
    .then(consents => {
      const consent = consents.find(({ consent_type }) => consent_type === 'biometric')
      return !!consent?.granted && !consent.withdrawn
    })
    .catch(() => false)
  if (asked === person) known ??= agreed
  return agreed
}

/** Never rejects: without an answer nobody has agreed. */
async function hasConsent(): Promise<boolean> {
  if (known !== undefined) return known
  asking ??= ask()
  return asking
}

async function grantConsent(): Promise<void> {
  const asked = person
  await grantFaceScans()
  if (asked === person) known = true
}

export const useBiometricConsent = () => ({ hasConsent, grantConsent })
