import { isUnclear } from '#core/errors/unclear.ts'
import { newClientId } from '#core/text/client-id.ts'
import { pictureOnly } from '#ui/images.ts'
import { shallowPersonal } from '../../../session/personal.ts'
import { whoIsHere } from '../../../session/who-is-here.ts'
import { forgetPhoto, type KeptPhoto, keepPhoto, keptPhotos } from './kept-photos.ts'
import { type PhotoPlace, places } from './places.ts'

const HOUR = 3_600_000
/** A photo of tonight goes out by itself; an older one waits for a word from its owner. */
const TONIGHT = 6 * HOUR
/** After that, nobody comes back for it. */
const FORGOTTEN = 30 * 24 * HOUR

export interface WaitingPhoto extends KeptPhoto {
  isSending?: boolean
  /** Was refused, or is old: it goes out only when the person says so. */
  isHeld?: boolean
}

/** Photos that the service hasn't got yet, oldest first. They outlive their page and the app. */
export const waitingPhotos = shallowPersonal<WaitingPhoto[]>(() => [])

function mark(id: string, fields: Partial<WaitingPhoto>) {
  waitingPhotos.value = waitingPhotos.value.map(photo => (photo.id === id ? { ...photo, ...fields } : photo))
}

export async function recallPhotos() {
  const kept = await keptPhotos()
  for (const { id, at } of kept) if (Date.now() - at > FORGOTTEN) void forgetPhoto(id)
  const known = new Set(waitingPhotos.value.map(({ id }) => id))
  const mine = kept.filter(photo => photo.owner === whoIsHere() && !photo.isDraft && !known.has(photo.id))
  waitingPhotos.value = [
    ...mine.map(photo => ({ ...photo, isHeld: Date.now() - photo.at > TONIGHT })),
    ...waitingPhotos.value,
  ].sort((a, b) => a.at - b.at)
}

export function addPhoto(photo: KeptPhoto): WaitingPhoto {
  waitingPhotos.value = [...waitingPhotos.value, photo]
  void keepPhoto(photo)
  return photo
}
export const takePhoto = (party: number, place: PhotoPlace, file: File) =>
  addPhoto({ id: newClientId(), owner: whoIsHere(), party, place, file, at: Date.now() })

export function dropPhoto(id: string) {
  waitingPhotos.value = waitingPhotos.value.filter(photo => photo.id !== id)
  void forgetPhoto(id)
}

async function deliver({ id }: WaitingPhoto) {
  const photo = waitingPhotos.value.find(other => other.id === id)
  if (!photo) return
  const { party, place, file, before, isMain } = photo
  const { quality, own, send } = places[place]
  try {
    const picture = await pictureOnly(file, quality / 100)
    const there = await own(party)
    // The answer to an earlier try may have got lost, and a second copy would stand beside the first.
    if (!before || !there?.some(each => !before.includes(each))) {
      mark(id, { before: there })
      void keepPhoto({ ...photo, before: there })
      await send(party, picture, there, isMain)
      // What is new there now would be taken for theirs.
      for (const other of waitingPhotos.value)
        if (other.place === place) mark(other.id, { before: undefined })
    }
    dropPhoto(id)
  } catch (error) {
    // What was refused isn't there, and is refused again unless something changes.
    const isRefused = !isUnclear(error) && !Object(error).isOffline
    mark(id, { isSending: false, ...(isRefused && { isHeld: true, before: undefined }) })
    throw error
  }
}

const underWay = new Map<string, Promise<void>>()
/** One at a time: each looks first what is there already, and a slow network carries one sooner than all. */
let last: Promise<unknown> = Promise.resolve()

/** Whoever asks again before the end gets the same answer. A photo that didn't get through stays, and goes on waiting. */
export function sendPhoto(photo: WaitingPhoto): Promise<void> {
  const { id } = photo
  const known = underWay.get(id)
  if (known) return known
  mark(id, { isSending: true, isHeld: false })
  const sending = last.then(() => deliver(photo)).finally(() => underWay.delete(id))
  last = sending.catch(() => {})
  underWay.set(id, sending)
  return sending
}
