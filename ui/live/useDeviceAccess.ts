import { onScopeDispose, readonly, ref } from 'vue'
import { MediaAttempt } from '#core/page/media.ts'

export type DeviceAccess = 'not_requested' | 'granted' | 'denied'

/** The person has said no to the camera, and not yes since. */
export const cameraRefused = ref(false)

const wishes = {
  camera: { video: true, audio: false },
  microphone: { audio: true, video: false },
} satisfies Record<string, MediaStreamConstraints>

/** Whether the person lets the app use a device, as far as the web view tells. */
export function useDeviceAccess(device: keyof typeof wishes) {
  const access = ref<DeviceAccess>('not_requested')
  /** Nobody has refused: there is no such device. */
  const isMissing = ref(false)
  /** The device was on. Some web views say right afterwards that they would ask again. */
  let wasOn = false
  let attempt: MediaAttempt | undefined
  let stopListening = () => {}
  let isLeft = false
  onScopeDispose(() => {
    isLeft = true
    stopListening()
    attempt?.end()
  })

  function take(state: PermissionState) {
    if (state === 'prompt' && wasOn) return
    access.value = state === 'prompt' ? 'not_requested' : state
    if (device === 'camera' && state === 'granted') cameraRefused.value = false
  }

  async function read() {
    try {
      const permission = await navigator.permissions.query({ name: device as PermissionName })
      if (isLeft) return
      const hear = () => take(permission.state)
      permission.addEventListener('change', hear)
      stopListening = () => permission.removeEventListener('change', hear)
      hear()
    } catch {
      // Not every web view can be asked that.
    }
  }

  /** Asks the person by switching the device on. It goes off again at once. */
  async function request() {
    if (access.value === 'granted' || attempt) return
    attempt = new MediaAttempt()
    try {
      wasOn = !!(await attempt.request(wishes[device]))
      if (wasOn) take('granted')
    } catch (error) {
      isMissing.value = (error as Error).name === 'NotFoundError'
      take('denied')
    }
    attempt.end()
    attempt = undefined
  }

  return { access: readonly(access), isMissing: readonly(isMissing), read, request }
}
