import { computed, ref, shallowRef } from 'vue'
import { failureText } from '#core/errors/unclear.ts'
import { choice } from '#core/page/choice.ts'
import { reading } from '#core/page/reading.ts'
import type { ProfilePhoto } from '#core/records/profile.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { sameSession } from '../session/same-session.ts'
import { useProfile } from '../session/useProfile.ts'
import { deletePhoto, fetchOwnPhotos, makePrimary, uploadOwnPhoto } from './api.ts'

/** A photo that was picked here is shown from the phone: nobody waits for the service's copy. */
export interface OwnPhoto extends ProfilePhoto {
  _localPreview?: string | null
}
type Id = ProfilePhoto['id']

/** The person's own photos, and all that changes them. */
export function useOwnPhotos() {
  const { show } = useToast()
  const { tap, notification } = useHaptics()
  const { loadProfile } = useProfile()
  const isMine = sameSession()

  const list = reading(fetchOwnPhotos)
  const previews = shallowRef<ReadonlyMap<Id, string | null>>(new Map())
  const mainOf = (photos: ProfilePhoto[]) => photos.find(photo => photo.is_primary)?.id
  const main = choice<Id | undefined>(
    {
      value: computed(() => mainOf(list.value.value ?? [])),
      attempt: (send, isDone) => list.attempt(send, now => isDone(mainOf(now))),
      become: id => list.change(now => now.map(photo => ({ ...photo, is_primary: photo.id === id }))),
    },
    id => makePrimary({ id: id! }),
  )
  const photos = computed<OwnPhoto[]>(() =>
    (list.value.value ?? []).map(photo => ({
      ...photo,
      is_primary: photo.id === main.value.value,
      _localPreview: previews.value.get(photo.id),
    })),
  )

  async function setPrimary({ id }: OwnPhoto) {
    void tap()
    try {
      if (!(await main.choose(id)) || !isMine()) return
      show('Primary photo updated', 'success')
      await loadProfile(true)
    } catch (error) {
      if (isMine()) show(failureText(error, 'Failed to set primary photo'), 'error')
    }
  }

  /** `preview`: the picture as the phone has it. */
  async function add(file: File, preview: string | null) {
    // A list that could not be read is no empty one: the new photo must not take the main one's place.
    const isFirst = list.value.value?.length === 0
    const before = new Set(list.value.value?.map(({ id }) => id))
    const findNew = (now?: ProfilePhoto[]) =>
      list.value.value && before.size < (now?.length ?? 0)
        ? now?.find(({ id }) => !before.has(id))
        : undefined
    const sent = await list.attempt(
      () => uploadOwnPhoto(file, isFirst),
      now => !!findNew(now),
    )
    if (!isMine()) return
    if (sent?.id) list.change(now => [...now.filter(({ id }) => id !== sent.id), sent])
    if (!sent?.id || !list.value.value) await list.read()
    const id = sent?.id ?? findNew(list.value.value)?.id
    if (id) previews.value = new Map([...previews.value, [id, preview]])
  }

  const chosen = shallowRef<OwnPhoto>()
  const isAsking = ref(false)
  const deleting = underWay<Id | undefined>()
  function askToDelete(photo: OwnPhoto) {
    void notification('warning')
    chosen.value = photo
    isAsking.value = true
  }
  const deleteChosen = () => chosen.value && remove(chosen.value)
  const remove = (photo: OwnPhoto) =>
    deleting.run(photo.id, async () => {
      const isLeft = (now: ProfilePhoto[]) => now.some(({ id }) => id === photo.id)
      try {
        await list.attempt(
          () => deletePhoto(photo),
          now => !isLeft(now),
        )
        if (!isMine()) return
        list.change(now => now.filter(({ id }) => id !== photo.id))
        show('Photo deleted', 'success')
      } catch (error) {
        if (isMine()) show(failureText(error, 'Failed to delete photo'), 'error')
      }
      // Another one may be asked about by now.
      if (chosen.value === photo) isAsking.value = false
      // Another one may have become the primary photo.
      if (isMine()) await Promise.all([list.read(), loadProfile(true)])
    })

  return {
    photos,
    /** The list has been read. Until then, an empty one says nothing. */
    isKnown: computed(() => !!list.value.value),
    isLoading: list.isLoading,
    load: list.read,
    add,
    setPrimary,
    askToDelete,
    deleteChosen,
    isAsking,
    isDeleting: computed(() => deleting.has(chosen.value?.id)),
  }
}
export type OwnPhotos = ReturnType<typeof useOwnPhotos>
