/*
 * Switches the app's lock once the phone has confirmed who is there. `flip` lets one attempt run
 * at a time and hands the opposite of the present state to `turn`, which looks at the sensor, asks
 * for proof and only then saves. A failed step ends the attempt there.
 */
import { computed, ref } from 'vue'
import { useToast } from '#ui/useToast.ts'
import { useAppLock } from '../lock/useAppLock.ts'
import { useBiometric } from '../native/biometry.ts'
import { useHaptics } from '../native/haptics.ts'

/** Turns the app's lock on and off, either way only for whoever the phone knows. */
export function useAppLockSwitch() {
  const { isAvailable, authenticate, isUserCancel, biometryLabel } = useBiometric()
  const { enabled, setEnabled } = useAppLock()
  const { notification } = useHaptics()
  const { show } = useToast()

  const isSupported = ref(false)
  const isBusy = ref(false)
  const type = ref<number>()
  const label = computed(() => biometryLabel(type.value))

  async function look() {
    const biometry = await isAvailable()
    type.value = biometry.biometryType
    return biometry
  }
  // A sensor that merely lacks enrolment counts as supported, so that `turn` can say what to set
  // up.
  void look().then(({ available, needsEnrollment }) => {
    isSupported.value = available || needsEnrollment
  })

  async function turn(on: boolean) {
    // Looks anew, as enrolment may have changed meanwhile; this also refreshes `type`, from which
    // `label` is made.
    const { available, needsEnrollment } = await look()
    if (!available)
      return show(
        needsEnrollment
          ? `Set up ${label.value} in your device settings first`
          : 'Biometric authentication is not available on this device',
        'error',
      )
    try {
      await authenticate({
        reason: `Confirm to turn ${on ? 'on' : 'off'} App Lock`,
        allowDeviceCredential: true,
      })
    } catch (error) {
      // Whoever cancels knows it already and gets no message.
      if (!isUserCancel(error)) show('Could not verify — App Lock unchanged', 'error')
      return
    }
    try {
      await setEnabled(on)
    } catch {
      void notification('error')
      return show('Could not save the App Lock setting — nothing changed', 'error')
    }
    void notification('success')
    show(on ? `App Lock is on — ${label.value} or PIN required to open the app` : 'App Lock is off', 'info')
  }

  async function flip() {
    if (isBusy.value) return
    isBusy.value = true
    await turn(!enabled.value)
    isBusy.value = false
  }

  return { isOn: enabled, isSupported, isBusy, label, flip }
}
