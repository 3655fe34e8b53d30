import { within } from '#core/time/within.ts'
import { pictureOnly } from '#ui/images.ts'
import { type PickedFile, pickFile } from './file-picker.ts'
import { refusal } from './permission.ts'
import { hasPlugin, isNative, plugin } from './phone.ts'

/** Milliseconds until a sheet that nobody answers counts as hung. */
const PATIENCE = 10_000

/** The person has to open the phone's settings before the app may use the camera. */
export class CameraPermissionDeniedError extends Error {
  override name = 'CameraPermissionDeniedError'
  constructor() {
    super('Camera permission denied')
  }
}

export interface PhotoOptions {
  /** 0 to 100. */
  quality?: number
  /** Pixels. */
  maxWidth?: number
  maxHeight?: number
}
type Source = 'CAMERA' | 'PHOTOS'

interface CameraPlugin {
  checkPermissions(): Promise<{ camera: string }>
  requestPermissions(options: { permissions: ['camera'] }): Promise<{ camera: string }>
  getPhoto(options: object): Promise<{ dataUrl: string; format?: string }>
}
interface ActionSheetPlugin {
  showActions(options: object): Promise<{ index: number }>
}
const hasCamera = () => hasPlugin('Camera')
const camera = () => plugin<CameraPlugin>('Camera')

/** Rejects only when the person has refused the camera. */
async function checkAndRequestCameraPermission(): Promise<void> {
  if (!hasCamera()) return
  const ask = async () => {
    const { camera: known } = await camera().checkPermissions()
    if (known === 'granted' || known === 'denied') return known
    return refusal((await camera().requestPermissions({ permissions: ['camera'] })).camera)
  }
  if ((await ask().catch(() => '')) === 'denied') throw new CameraPermissionDeniedError()
}

async function photoFrom(source: Source, options: PhotoOptions = {}): Promise<PickedFile> {
  if (source === 'CAMERA') await checkAndRequestCameraPermission()
  if (!hasCamera()) return pickFile('image/*', source === 'CAMERA')
  const { quality = 90, maxWidth: width = 1920, maxHeight: height = 1920 } = options
  const wanted = { source, quality, width, height, correctOrientation: true, resultType: 'dataUrl' }
  const { dataUrl, format = 'jpeg' } = await camera().getPhoto(wanted)
  const type = /^data:([^;,]+)/.exec(dataUrl)?.[1] ?? 'image/jpeg'
  const bytes = Uint8Array.from(atob(dataUrl.slice(dataUrl.indexOf(',') + 1)), sign => sign.charCodeAt(0))
  const photo = new File([bytes], `photo_${Date.now()}.${format}`, { type })
  // iPhones leave in it where it was taken.
  return { file: await pictureOnly(photo, quality / 100), dataUrl }
}

/**
 * True while a sheet is overdue: after one that hangs, the next tap leads to the page's own picker at once.
 */
let overdue = false

/** Asks where the photo is to come from. */
async function askSource(): Promise<Source> {
  if (!hasPlugin('ActionSheet')) return 'PHOTOS'
  const options = [
    { title: 'Take Photo' },
    { title: 'Choose from Gallery' },
    { title: 'Cancel', style: 'CANCEL' },
  ]
  const sheet = plugin<ActionSheetPlugin>('ActionSheet')
  const { index } = await sheet.showActions({ title: 'Photo', options, cancelable: true })
  const source = (['CAMERA', 'PHOTOS'] as const)[index]
  if (!source) throw new Error('User cancelled photos app')
  return source
}

async function promptPhoto(options?: PhotoOptions): Promise<PickedFile> {
  if (!hasCamera() || overdue) return pickFile('image/*')
  const sheet = askSource()
  const source = await within(PATIENCE, sheet)
  if (source) return photoFrom(source, options)
  console.warn('[useCamera] Native photo picker timed out — falling back to file input')
  overdue = true
  const end = () => {
    overdue = false
  }
  sheet.then(end, end)
  try {
    return await pickFile('image/*')
  } catch (error) {
    // A page may open its picker only right after a tap. The person may just be taking their time over the sheet.
    if ((error as Error).name !== 'NotAllowedError') throw error
    return photoFrom(await sheet, options)
  }
}

/** One photo, ready to be sent and to be shown. Closing the camera or the picker rejects. */
export const useCamera = () => ({
  isNative: isNative(),
  checkAndRequestCameraPermission,
  takePhoto: (options?: PhotoOptions) => photoFrom('CAMERA', options),
  pickPhoto: (options?: PhotoOptions) => photoFrom('PHOTOS', options),
  /** Lets the person choose between the two. */
  promptPhoto,
})
