import { keepCallGoing } from '../native/ongoing-call.ts'
import { ringLimit } from './limits.ts'
import { tendLink } from './link.ts'
import { sampleQuality } from './quality.ts'
import { call } from './state.ts'
import { useNativeAudio } from './useNativeAudio.ts'
import { keepScreenOn } from './wake-lock.ts'

const SAMPLE_EVERY = 3000

let since: number | undefined
let timers: ReturnType<typeof setInterval>[] = []

/** Whole seconds; 0 for a call that never was connected. */
export const secondsConnected = () => (since === undefined ? 0 : Math.floor((Date.now() - since) / 1000))

/** The call counts from now on, whoever said so first: the backend or the line between the two. */
export function enterConnected() {
  if (call.callState === 'connected') return
  call.callState = 'connected'
  ringLimit.stop()
  since = Date.now()
  const tick = () => {
    call.callDuration = secondsConnected()
    void tendLink()
  }
  timers = [setInterval(tick, 1000), setInterval(sampleQuality, SAMPLE_EVERY)]
  keepScreenOn(true)
  const { stopAll, playConnected } = useNativeAudio()
  void stopAll()
  void playConnected()
}

export function leaveConnected() {
  since = undefined
  for (const timer of timers.splice(0)) clearInterval(timer)
  keepScreenOn(false)
  keepCallGoing(false)
}
