import { withoutNotes } from './jpeg-notes.ts'
import { pngWithoutNotes } from './png-notes.ts'
import { videoWithoutPlace } from './video-place.ts'

/** What a picked photo becomes before it is sent: the file, and the same picture for showing at once. */
export interface ResizedImage {
  file: File
  dataUrl: string
}

function readAsDataUrl(blob: Blob, failure: string): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(new Error(failure))
    reader.readAsDataURL(blob)
  })
}

export const readFileAsDataUrl = (file: File): Promise<string> => readAsDataUrl(file, 'Failed to read file')

function decode(file: File): Promise<HTMLImageElement> {
  const address = URL.createObjectURL(file)
  return new Promise<HTMLImageElement>((resolve, reject) => {
    const image = new Image()
    image.onload = () => resolve(image)
    image.onerror = () => reject(new Error('Image load failed'))
    image.src = address
  }).finally(() => URL.revokeObjectURL(address))
}

/** Shrinks, never enlarges. */
export function fitWithin(width: number, height: number, longest: number): [width: number, height: number] {
  if (width <= longest && height <= longest) return [width, height]
  return width >= height
    ? [longest, Math.round((height / width) * longest)]
    : [Math.round((width / height) * longest), longest]
}

/** Files that were made here: there is nothing but the picture in them. */
const drawn = new WeakSet<File>()

/** Makes a JPEG of a picked image whose longer side fits `maxSide` pixels. `quality` goes from 0 to 1. */
export async function resizeImageToJpeg(file: File, maxSide = 1080, quality = 0.82): Promise<ResizedImage> {
  const image = await decode(file)
  const canvas = document.createElement('canvas')
  const [width, height] = fitWithin(image.naturalWidth, image.naturalHeight, maxSide)
  Object.assign(canvas, { width, height })
  const drawing = canvas.getContext('2d')
  if (!drawing) throw new Error('Canvas 2D not available')
  // A JPEG knows no transparency: what was clear would turn black.
  drawing.fillStyle = '#fff'
  drawing.fillRect(0, 0, width, height)
  drawing.drawImage(image, 0, 0, width, height)
  const type = 'image/jpeg'
  const jpeg = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, type, quality))
  if (!jpeg) throw new Error('toBlob returned null')
  const dataUrl = await readAsDataUrl(jpeg, 'FileReader failed')
  const made = new File([jpeg], file.name.replace(/\.[^.]*$/, '.jpg'), { type })
  drawn.add(made)
  return { file: made, dataUrl }
}

/** Pixels of the longer side of a photo that others see. */
export const LONGEST_SIDE = 1920

/**
 * The picture and nothing else. Phones write into photos where they were taken: whoever gets one could read there where
 * somebody lives. Pictures that move carry no such notes. Rejects what can be neither drawn nor cut.
 */
export async function pictureOnly(file: File, quality = 0.85, maxSide = LONGEST_SIDE): Promise<File> {
  if (file.type === 'image/gif' || drawn.has(file)) return file
  try {
    return (await resizeImageToJpeg(file, maxSide, quality)).file
  } catch (error) {
    // It may be too large for this device.
    const parts = withoutNotes(new Uint8Array(await file.arrayBuffer()))
    // Without a message: each place says in its own words what didn't work.
    if (!parts) throw new Error('', { cause: error })
    return new File(parts, file.name, { type: file.type })
  }
}

/**
 * The same for a file of any kind: a video loses only its place, other files stay as they are, and so do the pixels of
 * a PNG, since screenshots are to be read.
 */
export async function withoutPlace(file: File): Promise<File> {
  if (file.type.startsWith('video/')) return videoWithoutPlace(file)
  if (!file.type.startsWith('image/')) return file
  const parts = file.type === 'image/png' && pngWithoutNotes(new Uint8Array(await file.arrayBuffer()))
  return parts ? new File(parts, file.name, { type: file.type }) : pictureOnly(file)
}
