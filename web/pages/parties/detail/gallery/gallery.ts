import { reactive } from 'vue'
import { isUnclear } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { Party, PartyPhoto } from '#core/records/parties.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { isSure } from '../../party/is-sure.ts'
import { sayFailed } from '../../party/say-failed.ts'
import { type Outgoing, sendOnce } from '../../party/send-once.ts'
import { state } from '../../state.ts'
import { addToGallery, fetchGallery, removeFromGallery } from '../api.ts'
import { chosenPhoto, compress } from '../photo.ts'

interface PendingPhoto extends Outgoing {
  caption: string
  isSending?: boolean
}
/** Photos that wait for a word from their owner, by party: closing its page loses neither them nor what was written. */
const pending = reactive(new Map<Party['party_id'], PendingPhoto>())

const isMine = ({ uploader_id }: PartyPhoto) =>
  !!uploader_id && String(uploader_id) === String(state.userProfile?.user_id)

/** What those who were there show of one party, as long as its page lies open. */
export function useGallery(party: Pick<Party, 'party_id' | 'is_host'>) {
  const { party_id: id } = party
  const isLeft = useIsLeft()
  const gallery = reactive({
    /** Nothing before it was read. */
    partyGallery: null as PartyPhoto[] | null,
    galleryLoading: false,
    galleryError: false,
    /** The photo that the viewer shows. */
    galleryLightboxIndex: null as number | null,
  })
  /** Raised by every reading: only the latest one shows. */
  let latest = 0

  async function loadPartyGallery() {
    const mine = ++latest
    gallery.galleryLoading = true
    gallery.galleryError = false
    try {
      const found = await fetchGallery(id)
      if (mine === latest) gallery.partyGallery = found
    } catch (error) {
      if (mine !== latest || isLeft()) return
      gallery.galleryError = true
      sayFailed(isUnclear(error) ? null : error, 'Could not load gallery')
    } finally {
      if (mine === latest) gallery.galleryLoading = false
    }
  }

  function onGalleryFileSelected(event: Event) {
    const file = chosenPhoto(event)
    if (file) pending.set(id, { file, caption: '' })
  }

  const ownPhotos = async () => (await fetchGallery(id)).filter(isMine).map(({ gallery_id }) => gallery_id)

  async function confirmGalleryUpload() {
    const photo = pending.get(id)
    if (!photo || photo.isSending) return
    photo.isSending = true
    try {
      const file = await compress(photo.file)
      await sendOnce(photo, ownPhotos, () => addToGallery(id, file, photo.caption.trim()))
      pending.delete(id)
      window.ToastUtils?.show('Photo added to gallery!', 'success')
      if (!isLeft()) await loadPartyGallery()
    } catch (error) {
      sayFailed(error, 'Failed to upload photo')
    } finally {
      photo.isSending = false
    }
  }

  /** It is gone when nobody finds it any more, whatever became of the answer. */
  async function remove(photo: PartyPhoto['gallery_id']) {
    try {
      await removeFromGallery(id, photo)
    } catch (error) {
      if ((error as ApiErrorShape).status === 404) return
      const left = isUnclear(error) ? await fetchGallery(id).catch(() => null) : null
      if (!left || left.some(({ gallery_id }) => gallery_id === photo)) throw error
    }
  }
  async function deleteGalleryPhoto({ gallery_id }: PartyPhoto) {
    const isMeant = await isSure('Delete Photo', 'Remove this photo from the gallery? This cannot be undone.')
    if (!isMeant) return
    try {
      await remove(gallery_id)
      const left = (gallery.partyGallery ?? []).filter(photo => photo.gallery_id !== gallery_id)
      // What is on its way may still have it.
      if (gallery.galleryLoading) void loadPartyGallery()
      gallery.partyGallery = left
      const { galleryLightboxIndex: shown } = gallery
      if (shown !== null) gallery.galleryLightboxIndex = left.length ? Math.min(shown, left.length - 1) : null
      window.ToastUtils?.show('Photo removed', 'success')
    } catch (error) {
      sayFailed(error, 'Could not delete photo')
    }
  }

  return {
    gallery,
    /** A chosen photo that isn't sent yet. */
    pendingPhoto: () => pending.get(id),
    cancelGalleryPending: () => void pending.delete(id),
    canDeleteGalleryPhoto: (photo: PartyPhoto) => !!party.is_host || isMine(photo),
    loadPartyGallery,
    onGalleryFileSelected,
    confirmGalleryUpload,
    deleteGalleryPhoto,
  }
}
export type Gallery = ReturnType<typeof useGallery>
