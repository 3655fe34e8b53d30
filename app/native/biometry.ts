import { hasPlugin, plugin } from './phone.ts'

interface BiometryPlugin {
  checkBiometry(): Promise<{ isAvailable?: boolean; code?: string }>
}

export interface Biometry {
  available: boolean
  /** The phone could do it, but holds no finger or face yet, or has no passcode. */
  needsEnrollment: boolean
}

/** Whether the phone can tell its owner by finger or face. */
export async function checkBiometry(): Promise<Biometry> {
  try {
    if (hasPlugin('BiometricAuthNative')) {
      const { isAvailable, code = '' } = await plugin<BiometryPlugin>('BiometricAuthNative').checkBiometry()
      const unused = !isAvailable && ['biometryNotEnrolled', 'passcodeNotSet'].includes(code)
      return { available: !!isAvailable, needsEnrollment: unused }
    }
  } catch (error) {
    console.warn('[Biometry]', error)
  }
  return { available: false, needsEnrollment: false }
}
