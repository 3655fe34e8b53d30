import { ref } from 'vue'
import { photoSender } from '#core/profile/send-photo.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { readFileAsDataUrl, resizeImageToJpeg } from '#ui/images.ts'
import { useToast } from '#ui/useToast.ts'
import { countPhotos, uploadPhoto } from './api.ts'

/** Bytes above which a photo is made smaller, pixels of its longer side then, and its quality from 0 to 1. */
const LARGE = 1024 * 1024
const SIDE = 1200
const QUALITY = 0.85

const compressImage = async (file: File) => (await resizeImageToJpeg(file, SIDE, QUALITY)).file

/** The photo of the first step: chosen here, or there from before. */
export function useProfilePhoto() {
  /** What waits to be sent. */
  const photoFile = ref<File | null>(null)
  /** The chosen file's data, or the address of the photo that the person has already. */
  const photoPreview = ref<string | null>(null)
  const photoCompressing = ref(false)
  const photoUploading = ref(false)
  /** Of two files chosen one after the other, the later one counts. */
  let choice = 0
  const sendOnce = photoSender(uploadPhoto, countPhotos)

  function showPhotoOf({ primary_photo_url, photos = [] }: OwnProfile) {
    const address = primary_photo_url || (photos.find(photo => photo.is_primary) ?? photos[0])?.photo_url
    if (address) photoPreview.value = window.AvatarUtils?.resolveAvatarUrl(address) || address
  }

  async function handlePhotoSelect(file: File | undefined) {
    if (!file) return
    if (!file.type.startsWith('image/')) return useToast().show('Please select an image file', 'error')
    const mine = ++choice
    photoFile.value = file
    void readFileAsDataUrl(file).then(
      data => {
        if (mine === choice) photoPreview.value = data
      },
      error => console.warn('[Onboarding] No preview:', error),
    )
    photoCompressing.value = file.size > LARGE
    if (!photoCompressing.value) return
    // What can't be made smaller is sent as it is.
    const smaller = await compressImage(file).catch(() => file)
    if (mine !== choice) return
    photoFile.value = smaller
    photoCompressing.value = false
  }

  /** Sends a chosen photo once; after a failure it stays chosen. */
  async function sendPhoto() {
    const file = photoFile.value
    if (!file) return
    photoUploading.value = true
    try {
      await sendOnce(file)
      if (photoFile.value === file) photoFile.value = null
    } finally {
      photoUploading.value = false
    }
  }

  return {
    photoFile,
    photoPreview,
    photoCompressing,
    photoUploading,
    showPhotoOf,
    handlePhotoSelect,
    sendPhoto,
  }
}
export type ProfilePhoto = ReturnType<typeof useProfilePhoto>
