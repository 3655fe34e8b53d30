import { onScopeDispose, readonly, ref } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'
import { LARGEST_PICTURE } from '#core/profile/send-photo.ts'
import { type ResizedImage, readFileAsDataUrl, resizeImageToJpeg } from '#ui/images.ts'
import { useToast } from '#ui/useToast.ts'
import { CameraPermissionDeniedError, useCamera } from '../native/camera.ts'
import { useHaptics } from '../native/haptics.ts'
import { uploadPhoto } from './saving.ts'

/** Pixels of the longer side. */
const SIDE = 1080

/** The photo of the first step: chosen, shown and sent in one go. */
export function useProfilePhoto() {
  const { show } = useToast()
  const { notification } = useHaptics()
  const { isNative, promptPhoto } = useCamera()
  /** A picture's address or its data. */
  const preview = ref<string | null>(null)
  const uploading = ref(false)
  let sending = Promise.resolve()
  let isLeft = false
  const leave = () => {
    isLeft = true
  }
  onScopeDispose(leave)
  onScopeDispose(atSessionEnd(leave))

  function fail(text: string) {
    if (isLeft) return
    show(text, 'error')
    void notification('error')
  }

  /** On a phone: asks for a photo in the phone's own way. */
  async function pick() {
    try {
      await send(await promptPhoto({ quality: 82, maxWidth: SIDE, maxHeight: SIDE }))
    } catch (error) {
      if (error instanceof CameraPermissionDeniedError)
        return fail('Camera access denied. Enable it in Settings.')
      if (!/cancel|no image picked/i.test(String((error as Error)?.message))) fail('Failed to pick photo')
    }
  }

  /** Elsewhere: takes a file that was chosen on the page. */
  async function take(file: File) {
    try {
      // What can't be made smaller is sent as it is.
      const asItIs = async () => ({ file, dataUrl: await readFileAsDataUrl(file) })
      await send(await resizeImageToJpeg(file, SIDE, 0.82).catch(asItIs))
    } catch {
      fail('Failed to pick photo')
    }
  }

  async function send({ file, dataUrl }: ResizedImage) {
    if (isLeft || uploading.value) return
    if (!file.type.startsWith('image/')) return show('Please select an image', 'error')
    if (file.size > LARGEST_PICTURE) return show('Image must be under 5MB', 'error')
    preview.value = dataUrl
    sending = upload(file)
    await sending
  }

  async function upload(file: File) {
    uploading.value = true
    try {
      await uploadPhoto(file)
      if (isLeft) return
      void notification('success')
      show('Photo uploaded', 'success')
    } catch {
      preview.value = null
      fail('Failed to upload photo')
    } finally {
      uploading.value = false
    }
  }

  /** Resolves once nothing is on its way any more: to whether there is a photo then. */
  const hasPhoto = async () => {
    await sending
    return !!preview.value
  }

  return { preview, uploading: readonly(uploading), isNative, pick, take, hasPhoto }
}
export type ProfilePhoto = ReturnType<typeof useProfilePhoto>
