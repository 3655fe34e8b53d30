import { computed, ref, shallowRef } from 'vue'
import { failureText } from '#core/errors/unclear.ts'
import type { PhotoId } from '#core/profile/api.ts'
import { addPhoto, choosePrimary, ownPhotos, removePhoto, shownPhotos } from '#core/profile/own-photos.ts'
import type { ProfilePhoto } from '#core/records/profile.ts'
import { pictureOnly } from '#ui/images.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { sameSession } from '../session/same-session.ts'
import { useProfile } from '../session/useProfile.ts'

/** A photo that was picked here is shown from the phone: nobody waits for the service's copy. */
export interface OwnPhoto extends ProfilePhoto {
  _localPreview?: string | null
}

/** The person's own photos, as their screen shows and changes them. */
export function useOwnPhotos() {
  const { show } = useToast()
  const { tap, notification } = useHaptics()
  const { loadProfile } = useProfile()
  const isMine = sameSession()
  const known = ownPhotos.value

  const previews = shallowRef<ReadonlyMap<PhotoId, string | null>>(new Map())
  const photos = computed<OwnPhoto[]>(() =>
    shownPhotos.value.map(photo => ({ ...photo, _localPreview: previews.value.get(photo.id) })),
  )

  async function setPrimary({ id }: OwnPhoto) {
    void tap()
    try {
      if (!(await choosePrimary(id)) || !isMine()) return
      show('Primary photo updated', 'success')
      await loadProfile(true)
    } catch (error) {
      if (isMine()) show(failureText(error, 'Failed to set primary photo'), 'error')
    }
  }

  /** `preview`: the picture as the phone has it. */
  async function add(file: File, preview: string | null) {
    // A list that could not be read is no empty one: the new photo must not take the main one's place.
    const id = await addPhoto(await pictureOnly(file), known.value?.length === 0)
    if (id) previews.value = new Map([...previews.value, [id, preview]])
  }

  const chosen = shallowRef<OwnPhoto>()
  const isAsking = ref(false)
  const deleting = underWay<PhotoId | undefined>()
  function askToDelete(photo: OwnPhoto) {
    void notification('warning')
    chosen.value = photo
    isAsking.value = true
  }
  const deleteChosen = () => chosen.value && remove(chosen.value)
  const remove = (photo: OwnPhoto) =>
    deleting.run(photo.id, async () => {
      try {
        await removePhoto(photo.id)
        if (isMine()) show('Photo deleted', 'success')
      } catch (error) {
        if (isMine()) show(failureText(error, 'Failed to delete photo'), 'error')
      }
      // Another one may be asked about by now.
      if (chosen.value === photo) isAsking.value = false
      if (isMine()) await loadProfile(true)
    })

  return {
    photos,
    /** The list has been read. Until then, an empty one says nothing. */
    isKnown: computed(() => !!known.value),
    isLoading: ownPhotos.isLoading,
    load: ownPhotos.read,
    add,
    setPrimary,
    askToDelete,
    deleteChosen,
    isAsking,
    isDeleting: computed(() => deleting.has(chosen.value?.id)),
  }
}
export type OwnPhotos = ReturnType<typeof useOwnPhotos>
