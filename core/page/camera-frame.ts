interface Picture {
  /** Pixels of a video that doesn't tell its size. */
  width: number
  height: number
  /** 0 to 1. */
  quality: number
}

let canvas: HTMLCanvasElement | undefined

/** The video's picture of this moment as a JPEG data URL; nothing while there is none. */
export function cameraFrame(video: HTMLVideoElement, picture: Picture): string | undefined {
  if (video.readyState < HTMLMediaElement.HAVE_CURRENT_DATA) return
  canvas ??= document.createElement('canvas')
  const width = video.videoWidth || picture.width
  const height = video.videoHeight || picture.height
  Object.assign(canvas, { width, height })
  const drawing = canvas.getContext('2d')
  if (!drawing) return
  drawing.drawImage(video, 0, 0, width, height)
  return canvas.toDataURL('image/jpeg', picture.quality)
}
