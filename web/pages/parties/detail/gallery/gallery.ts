/*
 * Runs the gallery of one party. A chosen photo waits in `pending` with its caption until it is
 * confirmed, then is compressed and sent through `sendOnce`; success removes it from there,
 * failure leaves it for another try. `pending` belongs to the module and not to a call of
 * `useGallery`, so pages opened later find the same photo.
 */
import { reactive, ref } from 'vue'
import { fetchGallery } from '#core/parties/api.ts'
import { addToGallery, galleryOf, removeFromGallery } from '#core/parties/own-parties.ts'
import type { Party, PartyPhoto } from '#core/records/parties.ts'
import { sayFailed } from '../../party/act.ts'
import { isSure } from '../../party/is-sure.ts'
import { type Outgoing, sendOnce } from '../../party/send-once.ts'
import { state } from '../../state.ts'
import { chosenPhoto, compress } from '../photo.ts'

interface PendingPhoto extends Outgoing {
  caption: string
  isSending?: boolean
}
/** Photos that wait for a word from their owner, by party: closing its page loses neither them nor what was written. */
const pending = reactive(new Map<Party['party_id'], PendingPhoto>())

/**
 * Ids are compared as text, so 101 equals '101'. Without the first check, a missing uploader would
 * match a missing user, both being 'undefined'.
 */
const isMine = ({ uploader_id }: PartyPhoto) =>
  !!uploader_id && String(uploader_id) === String(state.userProfile?.user_id)

/** What those who were there show of one party. */
export function useGallery(party: Pick<Party, 'party_id' | 'is_host'>) {
  const { party_id: id } = party
  /** The photo that the viewer shows. */
  const galleryLightboxIndex = ref<number | null>(null)

  function onGalleryFileSelected(event: Event) {
    const file = chosenPhoto(event)
    // One photo waits per party: another choice replaces it together with its caption.
    if (file) pending.set(id, { file, caption: '' })
  }

  const ownPhotos = async () => (await fetchGallery(id)).filter(isMine).map(({ gallery_id }) => gallery_id)

  async function confirmGalleryUpload() {
    const photo = pending.get(id)
    // A second press during an upload does nothing, or the photo could go out twice.
    if (!photo || photo.isSending) return
    photo.isSending = true
    try {
      const file = await compress(photo.file)
      // Retries pass the same waiting object, not a copy.
      await sendOnce(photo, ownPhotos, () => addToGallery(id, file, photo.caption.trim()))
      pending.delete(id)
      // It may have been there without an answer.
      galleryOf(id).expire()
      window.ToastUtils?.show('Photo added to gallery!', 'success')
    } catch (error) {
      sayFailed(error, 'Failed to upload photo')
    } finally {
      photo.isSending = false
    }
  }

  async function deleteGalleryPhoto({ gallery_id }: PartyPhoto) {
    const isMeant = await isSure('Delete Photo', 'Remove this photo from the gallery? This cannot be undone.')
    if (!isMeant) return
    try {
      await removeFromGallery(id, gallery_id)
      // Counted after the removal. At index 2 with two photos left the viewer moves to 1; with
      // none left it closes.
      const left = galleryOf(id).value.value?.length ?? 0
      const { value: shown } = galleryLightboxIndex
      if (shown !== null) galleryLightboxIndex.value = left ? Math.min(shown, left - 1) : null
      window.ToastUtils?.show('Photo removed', 'success')
    } catch (error) {
      sayFailed(error, 'Could not delete photo')
    }
  }

  return {
    galleryLightboxIndex,
    /** A chosen photo that isn't sent yet. */
    pendingPhoto: () => pending.get(id),
    cancelGalleryPending: () => void pending.delete(id),
    canDeleteGalleryPhoto: (photo: PartyPhoto) => !!party.is_host || isMine(photo),
    onGalleryFileSelected,
    confirmGalleryUpload,
    deleteGalleryPhoto,
  }
}
