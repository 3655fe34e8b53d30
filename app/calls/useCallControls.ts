import { useHaptics } from '../native/haptics.ts'
import { useCall } from './useCall.ts'

/** What the buttons of a call do: the finger feels it first. */
export function useCallControls() {
  const { impact } = useHaptics()
  const call = useCall()
  const felt = (style: 'light' | 'medium', act: () => unknown) => () => {
    void impact(style)
    void act()
  }
  return {
    mute: felt('light', call.toggleMute),
    camera: felt('light', call.toggleCamera),
    flip: felt('light', call.flipCamera),
    minimize: felt('light', call.minimizeCall),
    maximize: felt('light', call.maximizeCall),
    end: felt('medium', call.endCall),
  }
}
