/*
 * Takes a still from the video at 640 by 480, the size useFaceCheck prefers for the camera.
 */
import { cameraFrame } from '#core/page/camera-frame.ts'

export const captureFrame = (video: HTMLVideoElement) =>
  cameraFrame(video, { width: 640, height: 480, quality: 0.7 })
