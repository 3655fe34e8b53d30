/*
 * Finds the scan's video element and stops the camera; stopping twice does no harm.
 */
import { state } from './state.ts'

export const scanVideo = () => document.getElementById('id-scan-video') as HTMLVideoElement | null

export function stopCamera() {
  for (const track of state.cameraStream?.getTracks() ?? []) track.stop()
  state.cameraStream = null
}
