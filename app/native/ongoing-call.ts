import { hasPlugin, plugin } from './phone.ts'

interface OngoingCallPlugin {
  start(): Promise<void>
  stop(): Promise<void>
}

/** Whether the call may go on while the app is out of sight. Android takes microphone and camera away otherwise. */
export function keepCallGoing(on: boolean): void {
  if (!hasPlugin('OngoingCall')) return
  const phone = plugin<OngoingCallPlugin>('OngoingCall')
  const done = on ? phone.start() : phone.stop()
  done.catch(() => {})
}
