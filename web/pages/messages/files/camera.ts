/*
 * Takes a picture with the native camera plugin and hands it to `sendFiles` as a file for the
 * given person.
 */
import { useToast } from '#ui/useToast.ts'
import type { Partner } from '../composer/drafts.ts'
import { sendFiles } from './upload.ts'

interface Camera {
  getPhoto(options: Record<string, unknown>): Promise<{ dataUrl?: string }>
}
const camera = () => window.AppConfig?.nativePlugins?.Camera as Camera | undefined

/** Elsewhere it would open the same chooser as the photos do. */
export const cameraOptionAvailable = () => !!window.Capacitor?.isNativePlatform?.() && !!camera()

export async function triggerCamera(to: Partner) {
  try {
    const { dataUrl } = await camera()!.getPhoto({
      source: 'CAMERA',
      resultType: 'dataUrl',
      quality: 90,
      allowEditing: false,
    })
    // No picture came back, so it ends without a message.
    if (!dataUrl) return
    // `fetch` decodes the data URL into bytes.
    const bytes = await (await fetch(dataUrl)).blob()
    const name = `camera-photo-${Date.now()}.jpg`
    // `sendFiles` refuses a file without a type, hence the fallback. It isn't awaited: a failed
    // upload is reported there, not below.
    sendFiles([new File([bytes], name, { type: bytes.type || 'image/jpeg' })], to)
  } catch (error) {
    console.error('Camera capture error:', error)
    useToast().show('Camera error. Please try again.', 'error')
  }
}
