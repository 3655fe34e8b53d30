import { hasPlugin, isNative } from './phone.ts'

export interface Biometry {
  available: boolean
  /** The phone could do it, but holds no finger or face yet, or has no passcode. */
  needsEnrollment: boolean
  /** How the phone tells its owner; `biometryLabel` has the word for it. */
  biometryType?: number
  code?: string
  reason?: string
}
interface AuthenticateOptions {
  /** Shown to the person. */
  reason?: string
  /** The phone's passcode will do, too. */
  allowDeviceCredential?: boolean
}

const labels = ['Touch ID', 'Face ID', 'Fingerprint', 'Face Unlock', 'Iris Unlock']
const notSetUp = ['biometryNotEnrolled', 'passcodeNotSet']
const closed = ['userCancel', 'systemCancel', 'appCancel']

const none = (reason: string): Biometry => ({ available: false, needsEnrollment: false, reason })
/** The package must not load where the shell lacks its half. */
const hasSensor = () => hasPlugin('BiometricAuthNative')
const load = () => import('@aparajita/capacitor-biometric-auth')

/** Whether the phone can tell its owner by finger or face. */
async function isAvailable(): Promise<Biometry> {
  if (!hasSensor()) {
    if (!isNative()) return none('Biometric plugin not installed')
    console.warn('[useBiometric] BiometricAuthNative native plugin not registered — biometry disabled')
    return none('Native biometric plugin not registered')
  }
  try {
    const { BiometricAuth } = await load()
    const { isAvailable, biometryType, code, reason } = await BiometricAuth.checkBiometry()
    const available = !!isAvailable
    return { available, needsEnrollment: !available && notSetUp.includes(code), biometryType, code, reason }
  } catch {
    return none('Could not check biometry')
  }
}

/** Has the phone ask for its owner. Rejects with the phone's failure when somebody else answers, or nobody. */
async function authenticate(options: AuthenticateOptions = {}): Promise<void> {
  const { reason = 'Please authenticate', allowDeviceCredential = true } = options
  if (!hasSensor()) throw new Error('Biometric authentication is not available on this device.')
  const { BiometricAuth } = await load()
  await BiometricAuth.authenticate({ reason, allowDeviceCredential })
}

/** Whether the question was closed, by the person or by the phone, without an answer. */
function isUserCancel(error: unknown): boolean {
  const { code, message } = Object(error)
  return code ? closed.includes(code) : /cancel/i.test(message ?? '')
}
const isEnrollmentError = (error: unknown): boolean => notSetUp.includes(Object(error).code)

const biometryLabel = (type?: number): string => labels[(type ?? 0) - 1] ?? 'Biometrics'

export const useBiometric = () => ({
  isAvailable,
  authenticate,
  isUserCancel,
  isEnrollmentError,
  biometryLabel,
})
