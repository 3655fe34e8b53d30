import { computed } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import { pictureOnly } from '#ui/images.ts'
import { useToast } from '#ui/useToast.ts'
import { askFirst } from '#web/modal/ask-first.ts'
import { photoAddress } from '#web/person/avatar-address.ts'
import { fetchPhotos, makePrimary, removePhoto, sendPhoto } from '../api.ts'
import { tellHeader, tellProfileChanged, updateCompleteness } from '../changed.ts'
import { type OwnPhoto, state } from '../state.ts'

/** Bytes. */
export const LARGEST_PICTURE = 5 * 1024 * 1024
/** Also said of pictures that can't be read. */
const REFUSED = 'Failed to upload photo'
const NO_NETWORK = 'Network error. Please try again.'

export const pathOf = (photo: OwnPhoto): string => photo.photo_url || photo.PhotoUrl || ''
export const addressOf = (photo: OwnPhoto): string => photoAddress(pathOf(photo)) ?? ''

export const primaryPhoto = computed(
  () => state.userPhotos.find(({ is_primary }) => is_primary) ?? state.userPhotos[0],
)
export const secondaryPhotos = computed(() =>
  state.userPhotos.filter(({ id }) => id !== primaryPhoto.value?.id).slice(0, 5),
)

export async function loadPhotos() {
  try {
    const reply = await fetchPhotos()
    state.photosFailed = !reply.ok
    if (!reply.ok) return
    const { photos }: { photos?: OwnPhoto[] } = await reply.json()
    state.userPhotos = photos ?? []
  } catch (error) {
    state.photosFailed = true
    console.error('Error loading photos:', error)
  }
}

export async function uploadPhoto({ target }: Event) {
  const input = target as HTMLInputElement
  const file = input.files?.[0]
  if (!file || state.photoUploading) return
  const { show, showOnce } = useToast()
  const refuse = (text: string) => {
    input.value = ''
    show(text, 'error')
  }
  if (!file.type.startsWith('image/')) return refuse('Please select a valid image file')
  if (file.size > LARGEST_PICTURE) return refuse('Image must be smaller than 5MB')
  state.photoUploading = true
  showOnce('Uploading photo...', 'info', 10_000)
  try {
    const picture = await pictureOnly(file).catch(() => null)
    if (!picture) return showOnce(REFUSED, 'error')
    const reply = await sendPhoto(picture)
    const body: { detail?: unknown } | null = await reply.json()
    if (!reply.ok) return showOnce(shortText(body?.detail, REFUSED), 'error')
    await loadPhotos()
    state.showPhotoRequiredBanner = false
    tellProfileChanged()
    await updateCompleteness()
    if (state.gateReturnTo) showOnce('Photo added successfully!', 'success', 4000)
    else showOnce('Photo uploaded successfully!', 'success', 2000)
  } catch {
    showOnce(NO_NETWORK, 'error')
    // An answer that was lost may have been a yes.
    void loadPhotos()
  } finally {
    state.photoUploading = false
    // Otherwise the same file could not be chosen again.
    input.value = ''
  }
}

/** Sends one change; afterwards the list is read again. */
async function change(request: Promise<Response>, refused: string, done: () => Promise<void>) {
  const { show } = useToast()
  try {
    const reply = await request
    if (!reply.ok) {
      const body: { detail?: unknown } | null = await reply.json()
      return show(shortText(body?.detail, refused), 'error')
    }
    await loadPhotos()
    await done()
  } catch {
    show(NO_NETWORK, 'error')
  }
}

/** Puts the photos into the profile that the header reads, without asking for it anew. */
export async function updateCachedPhotos(more: { withPrimary?: boolean } = {}) {
  const profile = await window.ProfileCache?.getProfile({ skipAuthRedirect: true })
  if (!profile || !state.userPhotos.length) return
  const photos = state.userPhotos.map(photo => ({ ...photo }))
  const primary = photos.find(({ is_primary }) => is_primary)
  const primary_photo_url = more.withPrimary && primary ? pathOf(primary) : profile.primary_photo_url
  window.ProfileCache?.updateCache({ ...profile, photos, primary_photo_url })
}

export const setPrimaryPhoto = (photoId: OwnPhoto['id']) =>
  change(makePrimary(photoId), 'Failed to set primary photo', async () => {
    await updateCachedPhotos({ withPrimary: true })
    tellHeader()
    useToast().show('Primary photo updated!', 'success')
  })

export async function deletePhoto(photoId: OwnPhoto['id']) {
  const isSure = await askFirst(
    'Are you sure you want to delete this photo? This action cannot be undone.',
    'Delete Photo',
    { confirmText: 'Delete', cancelText: 'Cancel' },
  )
  if (!isSure) return
  await change(removePhoto(photoId), 'Failed to delete photo', async () => {
    tellProfileChanged()
    useToast().show('Photo deleted successfully!', 'success')
  })
}
