import { shallowRef } from 'vue'
import { newClientId } from '#core/text/client-id.ts'
import { forgetPhoto, type KeptPhoto, keepPhoto, keptPhotos } from '../page/photos/kept-photos.ts'
import { addPhoto, sendPhoto } from '../page/photos/outbox.ts'

export const MOST_PHOTOS = 10

/** Photos that a host has chosen. The device keeps them until the party is saved, and then until they are through. */
export function useChosenPhotos(party: number) {
  const photos = shallowRef<KeptPhoto[]>([])

  async function recall() {
    const kept = await keptPhotos()
    const isMine = (photo: KeptPhoto) => photo.isDraft && photo.party === party
    const added = photos.value.filter(({ id }) => !kept.some(photo => photo.id === id))
    photos.value = [...kept.filter(isMine).sort((a, b) => a.at - b.at), ...added].slice(0, MOST_PHOTOS)
  }

  function add(files: readonly File[]) {
    const pictures = files.filter(({ type }) => type.startsWith('image/'))
    // They come back in the order of their times.
    const at = Math.max(Date.now(), (photos.value.at(-1)?.at ?? 0) + 1)
    const added = pictures.slice(0, MOST_PHOTOS - photos.value.length).map(
      (file, n): KeptPhoto => ({
        id: newClientId(),
        party,
        place: 'media',
        file,
        at: at + n,
        isDraft: true,
      }),
    )
    photos.value = [...photos.value, ...added]
    for (const photo of added) void keepPhoto(photo)
  }
  function remove({ id }: KeptPhoto) {
    photos.value = photos.value.filter(photo => photo.id !== id)
    void forgetPhoto(id)
  }

  /** Hands them to the party that they were chosen for, the main one first. Without its id, nobody can send them. */
  async function handTo(id: number | undefined): Promise<KeptPhoto[]> {
    const chosen = photos.value.map((photo, n) => ({
      ...photo,
      party: id ?? 0,
      isDraft: false,
      // One that is there already keeps its own.
      isMain: !party && n === 0,
      at: Date.now() + n,
    }))
    photos.value = []
    await Promise.all(chosen.map(photo => (id ? addPhoto(photo) : forgetPhoto(photo.id))))
    return chosen
  }
  /** Tells how many didn't get there. Those wait on the party's page. */
  async function send(handed: readonly KeptPhoto[]): Promise<number> {
    let failures = 0
    for (const photo of handed) {
      if (photo.party) await sendPhoto(photo).catch(() => failures++)
      else failures++
    }
    return failures
  }

  return { photos, recall, add, remove, handTo, send }
}
export type ChosenPhotos = ReturnType<typeof useChosenPhotos>
