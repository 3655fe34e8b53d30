/*
 * Changes the person's photos and tells the rest of the page about it. Uploading, choosing the
 * main photo and deleting each send the change through the shared photo store, then inform the
 * header or the profile, then show a toast. The computed values read from the same store, so they
 * follow by themselves. A failure ends in an error toast and is not thrown on to the caller.
 */
import { computed } from 'vue'
import { failureText } from '#core/errors/unclear.ts'
import type { PhotoId } from '#core/profile/api.ts'
import { addPhoto, choosePrimary, removePhoto, shownPhotos } from '#core/profile/own-photos.ts'
import { LARGEST_PICTURE } from '#core/profile/send-photo.ts'
import { pictureOnly } from '#ui/images.ts'
import { useToast } from '#ui/useToast.ts'
import { askFirst } from '#web/modal/ask-first.ts'
import { photoAddress } from '#web/person/avatar-address.ts'
import { tellHeader, tellProfileChanged, updateCompleteness } from '../changed.ts'
import { type OwnPhoto, state } from '../state.ts'

/** Also said of pictures that can't be read. */
const REFUSED = 'Failed to upload photo'

/**
 * Falls back to the older field, and to an empty text when neither has an address.
 */
export const pathOf = (photo: OwnPhoto): string => photo.photo_url || photo.PhotoUrl || ''
export const addressOf = (photo: OwnPhoto): string => photoAddress(pathOf(photo)) ?? ''

/**
 * Undefined only while there are no photos at all.
 */
export const primaryPhoto = computed<OwnPhoto | undefined>(
  () => shownPhotos.value.find(({ is_primary }) => is_primary) ?? shownPhotos.value[0],
)
/**
 * Compared by id and not by the mark, so that a first photo standing in as the main one does not
 * show twice.
 */
export const secondaryPhotos = computed<OwnPhoto[]>(() =>
  shownPhotos.value.filter(({ id }) => id !== primaryPhoto.value?.id).slice(0, 5),
)

export async function uploadPhoto({ target }: Event) {
  const input = target as HTMLInputElement
  const file = input.files?.[0]
  // A file chosen while another is on its way is dropped.
  if (!file || state.photoUploading) return
  const { show, showOnce } = useToast()
  // The checks run before the `try`, so its `finally` does not empty the input for them.
  const refuse = (text: string) => {
    input.value = ''
    show(text, 'error')
  }
  if (!file.type.startsWith('image/')) return refuse('Please select a valid image file')
  // A file of exactly the largest size still passes.
  if (file.size > LARGEST_PICTURE) return refuse('Image must be smaller than 5MB')
  state.photoUploading = true
  showOnce('Uploading photo...', 'info', 10_000)
  try {
    // A picture that can't be read becomes null and gets the plain refusal, not the text of the
    // decoding error.
    const picture = await pictureOnly(file).catch(() => null)
    if (!picture) return showOnce(REFUSED, 'error')
    await addPhoto(picture)
    // Reached only once `addPhoto` has succeeded, so a failed upload leaves the banner up.
    state.showPhotoRequiredBanner = false
    tellProfileChanged()
    await updateCompleteness()
    if (state.gateReturnTo) showOnce('Photo added successfully!', 'success', 4000)
    else showOnce('Photo uploaded successfully!', 'success', 2000)
  } catch (error) {
    showOnce(failureText(error, REFUSED), 'error')
  } finally {
    state.photoUploading = false
    // Otherwise the same file could not be chosen again.
    input.value = ''
  }
}

/** Puts the photos into the profile that the header reads, without asking for it anew. */
export async function updateCachedPhotos(more: { withPrimary?: boolean } = {}) {
  const profile = await window.ProfileCache?.getProfile({ skipAuthRedirect: true })
  const photos = shownPhotos.value
  // With no photos shown, the cached profile is left as it was.
  if (!profile || !photos.length) return
  const primary = photos.find(({ is_primary }) => is_primary)
  // The cached main address changes only on request and only if a photo is marked; otherwise the
  // profile keeps its own.
  const primary_photo_url = more.withPrimary && primary ? pathOf(primary) : profile.primary_photo_url
  window.ProfileCache?.updateCache({ ...profile, photos, primary_photo_url })
}

export async function setPrimaryPhoto(id: PhotoId) {
  const { show } = useToast()
  try {
    // Without a yes from the store this ends quietly, with no toast.
    if (!(await choosePrimary(id))) return
    // The cache comes first, because the header reads its photo from there.
    await updateCachedPhotos({ withPrimary: true })
    tellHeader()
    show('Primary photo updated!', 'success')
  } catch (error) {
    show(failureText(error, 'Failed to set primary photo'), 'error')
  }
}

export async function deletePhoto(id: PhotoId) {
  const isSure = await askFirst(
    'Are you sure you want to delete this photo? This action cannot be undone.',
    'Delete Photo',
    { confirmText: 'Delete', cancelText: 'Cancel' },
  )
  if (!isSure) return
  const { show } = useToast()
  try {
    await removePhoto(id)
    tellProfileChanged()
    show('Photo deleted successfully!', 'success')
  } catch (error) {
    show(failureText(error, 'Failed to delete photo'), 'error')
  }
}
