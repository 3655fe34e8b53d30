import { computed, shallowRef } from 'vue'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { fileStore } from '#core/page/file-store.ts'
import { fetchParty } from '#core/parties/api.ts'
import { addPicture } from '#core/parties/own-parties.ts'
import type { Party } from '#core/records/parties.ts'
import { PARTY_FILES_DATABASE } from '#core/storage/photos.ts'
import { newClientId } from '#core/text/client-id.ts'
import { pictureOnly, withoutPlace } from '#ui/images.ts'
import { type Outgoing, sendOnce } from '../../party/send-once.ts'
import { owner } from '../draft.ts'
import { editing } from '../editing.ts'

const MEGA = 1024 * 1024
const types = {
  image: { largest: 10 * MEGA, otherwise: 'Images must be under 10MB' },
  video: { largest: 50 * MEGA, otherwise: 'Videos must be under 50MB' },
}
/** Milliseconds. After that, nobody comes back for a file. */
const LASTS = 30 * 24 * 3_600_000

/** A photo or video that the service hasn't got yet, on the device until it has. */
interface KeptFile extends Outgoing {
  id: string
  owner: ReturnType<typeof owner>
  /** 0 is a new party. */
  party: number
  /** Milliseconds since the epoch. */
  at: number
}
const store = () => fileStore<KeptFile>(PARTY_FILES_DATABASE + owner())
/** The same for this page, should the device keep nothing. */
let kept: KeptFile[] = []

export interface MediaFile extends Outgoing {
  id: string
  type: keyof typeof types
  /** A local address. */
  preview: string
}
/** What was chosen for the party in the form. */
export const mediaFiles = shallowRef<MediaFile[]>([])
export const hasPhoto = computed(() => mediaFiles.value.some(({ type }) => type === 'image'))

const typeOf = ({ type }: File) => (['image', 'video'] as const).find(kind => type.startsWith(`${kind}/`))
const shown = ({ id, file, before }: KeptFile): MediaFile => ({
  id,
  file,
  before,
  type: typeOf(file) ?? 'image',
  preview: URL.createObjectURL(file),
})

export function dropPreviews() {
  for (const { preview } of mediaFiles.value) URL.revokeObjectURL(preview)
  mediaFiles.value = []
}

/** Raised each time that a form opens. */
let openings = 0

/** Shows what was chosen for a party before, or with 0 for a new one. Tells whether there was anything. */
export async function recallMedia(party: number): Promise<boolean> {
  const mine = ++openings
  dropPreviews()
  const stored = await store().all()
  if (mine !== openings) return false
  for (const { id, at } of stored) if (Date.now() - at > LASTS) void store().forget(id)
  const known = new Set(kept.map(({ id }) => id))
  kept = [...stored.filter(({ id }) => !known.has(id)), ...kept].sort((one, other) => one.at - other.at)
  const added = new Set(mediaFiles.value.map(({ id }) => id))
  const found = kept.filter(file => file.party === party && file.owner === owner() && !added.has(file.id))
  mediaFiles.value = [...found.map(shown), ...mediaFiles.value]
  return found.length > 0
}

/** `party` is the one in the form. */
export function addMediaFile({ target }: Event, party: number) {
  const input = target as HTMLInputElement
  const files = [...(input.files ?? [])]
  // The same ones can be chosen again.
  input.value = ''
  // They come back in the order of their times.
  const at = Math.max(Date.now(), (kept.at(-1)?.at ?? 0) + 1)
  for (const [n, file] of files.entries()) {
    const type = typeOf(file)
    const fault = type
      ? file.size > types[type].largest && types[type].otherwise
      : 'Only images and videos are allowed'
    if (fault) {
      window.ToastUtils?.show(fault, 'error')
      continue
    }
    const added: KeptFile = { id: newClientId(), owner: owner(), party, file, at: at + n }
    editing.faults = editing.faults.filter(({ field }) => field !== 'mediaFiles')
    kept.push(added)
    void store().keep(added)
    mediaFiles.value = [...mediaFiles.value, shown(added)]
  }
}

/** What came of a try is kept, too: the page may end before the answer comes. */
async function note({ id, before }: MediaFile) {
  const file = kept.find(each => each.id === id)
  if (file) await store().keep(Object.assign(file, { before }))
}
function forget({ id }: MediaFile) {
  kept = kept.filter(file => file.id !== id)
  void store().forget(id)
}

export function removeMediaFile(index: number) {
  const gone = mediaFiles.value[index]
  if (!gone) return
  forget(gone)
  URL.revokeObjectURL(gone.preview)
  mediaFiles.value = mediaFiles.value.filter(media => media !== gone)
  const { createForm } = editing
  // The main picture keeps its place among fewer.
  if (index === createForm.mediaPrimary) createForm.mediaPrimary = -1
  else if (index < createForm.mediaPrimary) createForm.mediaPrimary--
}

export const setMediaPrimary = (index: number) => {
  editing.createForm.mediaPrimary = index
}

/** The party's new main picture: the chosen one, else the first, unless the party has one. Videos are none. */
export const primaryMedia = computed(() => {
  const chosen = mediaFiles.value[editing.createForm.mediaPrimary]
  if (chosen?.type === 'image') return chosen
  return editing.hasPicture ? undefined : mediaFiles.value.find(({ type }) => type === 'image')
})

/** What was chosen is this party's from now on, also when the page is left before it is through. */
export async function handMediaTo(party: Party['party_id']) {
  const chosen = kept.filter(({ id }) => mediaFiles.value.some(media => media.id === id))
  await Promise.all(chosen.map(file => store().keep(Object.assign(file, { party }))))
}

/** Sends what was chosen to the party, one after the other. What doesn't get there waits in the party's form. */
export async function uploadMedia(party: Party['party_id']) {
  const files = mediaFiles.value
  const main = primaryMedia.value
  const there = async () => (await fetchParty(party))?.media?.map(({ media_id }) => media_id) ?? []
  for (const [n, media] of files.entries()) {
    editing.sending = n + 1
    try {
      const file = await (media.type === 'image' ? pictureOnly : withoutPlace)(media.file)
      await sendOnce(media, there, async () => {
        await note(media)
        await addPicture(party, file, media.type, media === main)
      })
      forget(media)
      // What is new there now would be taken for theirs.
      for (const other of files.filter(({ before }) => before)) {
        other.before = undefined
        void note(other)
      }
    } catch (error) {
      void note(media)
      const what = (error as ApiErrorShape).status ? 'Failed to upload' : 'Error uploading'
      window.ToastUtils?.show(`${what} media file ${n + 1}`, 'error')
    }
  }
  editing.sending = 0
}
