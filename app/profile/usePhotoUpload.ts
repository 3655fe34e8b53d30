/*
 * Takes a photo from the phone's picker or from a file input and sends it through `add` of the own
 * photos. `addPhoto` starts either way, and `takeFile` handles what the input delivers; both end
 * in `send`, which checks, uploads and reports. `pending` holds the photo on its way and blocks a
 * second one until it is done. After a success the profile and the gates are read anew, and the
 * gate visit learns the new count.
 */
import { shallowRef, useTemplateRef } from 'vue'
import { unclearOr } from '#core/errors/unclear.ts'
import { LARGEST_PICTURE } from '#core/profile/send-photo.ts'
import { readFileAsDataUrl, resizeImageToJpeg } from '#ui/images.ts'
import { useToast } from '#ui/useToast.ts'
import { CameraPermissionDeniedError, useCamera } from '../native/camera.ts'
import { useHaptics } from '../native/haptics.ts'
import { sameSession } from '../session/same-session.ts'
import { useProfile } from '../session/useProfile.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import type { GateVisit } from './useGateVisit.ts'
import type { OwnPhotos } from './useOwnPhotos.ts'

export const MOST_PHOTOS = 6
/** Pixels of the longer side. */
const SIDE = 1920

interface Picked {
  file: File
  /** For showing it at once. */
  dataUrl: string | null
}

/** Adds photos one at a time. Where the phone has no photo library of its own, the input `files` takes its place. */
export function usePhotoUpload(
  { photos, isKnown, load, add }: OwnPhotos,
  { isVisit, photoAdded }: Pick<GateVisit, 'isVisit' | 'photoAdded'>,
) {
  const { show } = useToast()
  const { tap, notification } = useHaptics()
  const { isNative, pickPhoto } = useCamera()
  // Filled by Vue from the template of the component that calls this, which has to hold an input
  // with `ref="files"`.
  const files = useTemplateRef<HTMLInputElement>('files')
  const isMine = sameSession()
  /** On its way. */
  const pending = shallowRef<Picked | null>(null)

  // Covers the time before `pending` is set, while the list is read or the picker is open, so a
  // second tap opens no second picker.
  let isChoosing = false
  async function addPhoto() {
    void tap()
    if (pending.value || isChoosing) return
    isChoosing = true
    try {
      // An unread list looks empty and would let the limit below pass.
      if (!isKnown.value) await load()
      if (photos.value.length >= MOST_PHOTOS) return show(`You can add up to ${MOST_PHOTOS} photos`)
      const picked = isNative ? await pick() : 'unable'
      if (picked === 'unable') files.value?.click()
      else if (picked) void send(picked)
    } finally {
      isChoosing = false
    }
  }

  /** Nothing when the person has changed their mind or may not choose. */
  async function pick(): Promise<Picked | 'unable' | undefined> {
    try {
      return await pickPhoto({ quality: 80 })
    } catch (error) {
      if (error instanceof CameraPermissionDeniedError)
        return void show('Gallery access denied. Enable it in Settings.', 'error')
      // Matches both spellings, 'canceled' and 'cancelled'. Other errors mean that the picker
      // doesn't work here, so the file input is tried.
      if (!/cancell?ed|no image picked/i.test(String((error as Error)?.message))) return 'unable'
    }
  }

  async function takeFile({ target }: Event) {
    const input = target as HTMLInputElement
    // Taken before the input is cleared, since clearing empties its list of files.
    const file = input.files?.[0]
    // Otherwise the same file could not be chosen again.
    input.value = ''
    if (!file) return
    if (!file.type.startsWith('image/')) return show('Please select an image', 'error')
    const asItIs = async () => ({ file, dataUrl: await readFileAsDataUrl(file).catch(() => null) })
    // A picture that can't be resized is sent as it is; if it can't be read for a preview either,
    // `dataUrl` is null.
    await send(await resizeImageToJpeg(file, SIDE, 0.8).catch(asItIs))
  }

  async function send(picked: Picked) {
    const { file, dataUrl } = picked
    // Checked again, because `takeFile` comes here without passing the checks of `addPhoto`, and
    // the session may have changed during the picking.
    if (pending.value || !isMine()) return
    if (!file.type.startsWith('image/')) return show('Please select an image', 'error')
    // Measured after the resizing, so a large original may pass once it has shrunk.
    if (file.size > LARGEST_PICTURE) return show('Image must be under 5MB', 'error')
    pending.value = picked
    try {
      await add(file, dataUrl)
      if (!isMine()) return
      void notification('success')
      show(isVisit.value ? 'Photo added successfully!' : 'Photo uploaded', 'success')
      void useProfile().loadProfile(true)
      void useFeatureGates().renew()
      // The list can be empty here if it could not be read, yet one photo has just been added.
      photoAdded(photos.value.length || 1)
    } catch (error) {
      if (!isMine()) return
      void notification('error')
      show(unclearOr(error, 'Could not upload photo. Please try again.'), 'error')
    } finally {
      pending.value = null
    }
  }

  return { pending, addPhoto, takeFile }
}
