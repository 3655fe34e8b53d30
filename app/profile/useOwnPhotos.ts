import { ref, shallowRef } from 'vue'
import type { ProfilePhoto } from '#core/records/profile.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { sameSession } from '../session/same-session.ts'
import { useProfile } from '../session/useProfile.ts'
import { deletePhoto, fetchOwnPhotos, makePrimary } from './api.ts'

/** A photo that was picked here is shown from the phone: nobody waits for the service's copy. */
export interface OwnPhoto extends ProfilePhoto {
  _localPreview?: string | null
}

export function useOwnPhotos() {
  const { show } = useToast()
  const { tap, notification } = useHaptics()
  const { loadProfile } = useProfile()
  const isMine = sameSession()

  const photos = shallowRef<OwnPhoto[]>([])
  /** The list has been read. Until then, an empty one says nothing. */
  const isKnown = ref(false)
  const isLoading = ref(false)

  /** Counts readings and changes: an answer from before the latest of them is out of date. */
  let latest = 0
  async function load() {
    const asking = ++latest
    isLoading.value = true
    try {
      const read = await fetchOwnPhotos()
      if (asking !== latest || !isMine()) return
      const previews = new Map(photos.value.map(photo => [photo.id, photo._localPreview]))
      photos.value = read.map(photo => ({ ...photo, _localPreview: previews.get(photo.id) }))
      isKnown.value = true
    } catch {
      // What is shown stays.
    } finally {
      if (asking === latest) isLoading.value = false
    }
  }
  function change(next: OwnPhoto[]) {
    latest++
    isLoading.value = false
    photos.value = next
  }

  async function setPrimary(photo: OwnPhoto) {
    void tap()
    try {
      await makePrimary(photo)
    } catch {
      if (isMine()) show('Failed to set primary photo', 'error')
      return
    }
    if (!isMine()) return
    change(photos.value.map(other => ({ ...other, is_primary: other.id === photo.id })))
    show('Primary photo updated', 'success')
    await loadProfile(true)
  }

  const chosen = shallowRef<OwnPhoto>()
  const isAsking = ref(false)
  const isDeleting = ref(false)
  function askToDelete(photo: OwnPhoto) {
    void notification('warning')
    chosen.value = photo
    isAsking.value = true
  }
  async function deleteChosen() {
    const photo = chosen.value
    if (!photo || isDeleting.value) return
    isDeleting.value = true
    try {
      await deletePhoto(photo)
      if (!isMine()) return
      change(photos.value.filter(({ id }) => id !== photo.id))
      show('Photo deleted', 'success')
    } catch {
      if (isMine()) show('Failed to delete photo', 'error')
    } finally {
      isDeleting.value = false
      isAsking.value = false
      chosen.value = undefined
    }
    // Another one may have become the primary photo, and an answer that was lost may have been a yes.
    if (isMine()) await Promise.all([load(), loadProfile(true)])
  }

  return {
    photos,
    isKnown,
    isLoading,
    load,
    change,
    setPrimary,
    askToDelete,
    deleteChosen,
    isAsking,
    isDeleting,
  }
}
export type OwnPhotos = ReturnType<typeof useOwnPhotos>
