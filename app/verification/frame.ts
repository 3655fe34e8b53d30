/** Of a picture whose camera doesn't tell its size. */
const WIDTH = 640
const HEIGHT = 480
const QUALITY = 0.7

let canvas: HTMLCanvasElement | undefined

/** The camera's picture of this moment as a JPEG data URL; nothing while there is none. */
export function captureFrame(video: HTMLVideoElement): string | undefined {
  if (video.readyState < HTMLMediaElement.HAVE_CURRENT_DATA) return
  canvas ??= document.createElement('canvas')
  const width = video.videoWidth || WIDTH
  const height = video.videoHeight || HEIGHT
  Object.assign(canvas, { width, height })
  const drawing = canvas.getContext('2d')
  if (!drawing) return
  drawing.drawImage(video, 0, 0, width, height)
  return canvas.toDataURL('image/jpeg', QUALITY)
}
