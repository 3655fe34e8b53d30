import { onScopeDispose, ref, shallowReadonly, shallowRef, watch } from 'vue'
import { MediaAttempt } from '#core/page/media.ts'
import { cameraRefused } from '#ui/live/useDeviceAccess.ts'
import { useScreenInFront } from '#ui/screen.ts'
import { hasOngoingCall } from '../../calls/state.ts'
import { useAppLock } from '../../lock/useAppLock.ts'

export type Facing = 'user' | 'environment'

/**
 * The camera's picture for the person alone, as long as they look at the screen. They are asked for it once: after a no,
 * it comes back only when they allow it themselves.
 */
export function useCameraPreview(facing: () => Facing) {
  const stream = shallowRef<MediaStream | null>(null)
  const inFront = useScreenInFront()
  const { isLocked } = useAppLock()
  const isSeen = ref(!document.hidden)
  let attempt = new MediaAttempt()
  let isAsking = false
  let isLeft = false

  /** Which camera should be on now. Two pictures at once would darken the one of a call. */
  const wanted = () =>
    !isLeft && inFront.value && isSeen.value && !isLocked.value && !hasOngoingCall() ? facing() : null

  function close() {
    attempt.end()
    stream.value = null
  }
  async function follow() {
    // The phone's question is open. Another one would be asked on top of it.
    if (isAsking) return
    close()
    const side = wanted()
    if (!side || cameraRefused.value) return
    isAsking = true
    const mine = new MediaAttempt()
    attempt = mine
    try {
      const opened = await mine.request({ video: { facingMode: side }, audio: false })
      opened?.getVideoTracks()[0]?.addEventListener('ended', () => attempt === mine && close())
      if (opened && wanted() === side) stream.value = opened
    } catch (error) {
      // A camera that is busy or missing may be there the next time.
      if ((error as Error).name === 'NotAllowedError') cameraRefused.value = true
    }
    isAsking = false
    if (wanted() !== side) void follow()
  }
  watch(wanted, follow, { immediate: true })

  const look = () => {
    isSeen.value = !document.hidden
  }
  document.addEventListener('visibilitychange', look)
  onScopeDispose(() => {
    isLeft = true
    document.removeEventListener('visibilitychange', look)
    close()
  })
  return shallowReadonly(stream)
}
