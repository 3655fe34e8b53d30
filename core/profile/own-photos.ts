import { computed } from 'vue'
import { choice } from '../page/choice.ts'
import { reading } from '../page/reading.ts'
import { sameSession } from '../page/same-session.ts'
import type { ProfilePhoto } from '../records/profile.ts'
import * as api from './api.ts'

// The person's own photos, the same for every screen. Whoever changes one does it here, so that all of them know.

export const ownPhotos = reading(api.fetchOwnPhotos)
const known = ownPhotos.value

const mainOf = (photos: ProfilePhoto[] = []) => photos.find(({ is_primary }) => is_primary)?.id
const main = choice<api.PhotoId | undefined>(
  {
    value: computed(() => mainOf(known.value)),
    attempt: (send, isDone) => ownPhotos.attempt(send, now => isDone(mainOf(now))),
    become: id => ownPhotos.change(now => now.map(photo => ({ ...photo, is_primary: photo.id === id }))),
  },
  id => api.makePrimary(id!),
)
/** With the main one that was chosen last, saved or not. */
export const shownPhotos = computed(() =>
  (known.value ?? []).map(photo => ({ ...photo, is_primary: photo.id === main.value.value })),
)
/** Tells whether it was saved; not for one that another one has followed. */
export const choosePrimary = (id: api.PhotoId) => main.choose(id)

/** Resolves to the new photo's id, as far as anybody knows it. */
export async function addPhoto(picture: File, isPrimary?: boolean): Promise<api.PhotoId | undefined> {
  const isMine = sameSession()
  const before = known.value && new Set(known.value.map(({ id }) => id))
  const newOne = (now?: ProfilePhoto[]) => (before ? now?.find(({ id }) => !before.has(id)) : undefined)
  const sent = await ownPhotos.attempt(
    () => api.uploadPhoto(picture, isPrimary),
    now => !!newOne(now),
  )
  if (!isMine()) return
  if (sent?.id) ownPhotos.change(now => [...now.filter(({ id }) => id !== sent.id), sent])
  if (!sent?.id || !known.value) await ownPhotos.read()
  return sent?.id ?? newOne(known.value)?.id
}

/** One that is gone already is deleted. */
export async function removePhoto(id: api.PhotoId) {
  const isMine = sameSession()
  await ownPhotos.attempt(
    () => api.deletePhoto(id),
    now => !now.some(photo => photo.id === id),
  )
  if (!isMine()) return
  ownPhotos.change(now => now.filter(photo => photo.id !== id))
  // Another one may have become the main photo.
  await ownPhotos.read()
}
