import { isUnclear } from '#core/errors/unclear.ts'
import { newClientId } from '#core/text/client-id.ts'
import { pictureOnly } from '#ui/images.ts'
import { shallowPersonal } from '../../../session/personal.ts'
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
/** What a photo's next try has to know, also when the app ends before it. */
async function noteBefore({ id }: WaitingPhoto, before: number[] | undefined) {
  mark(id, { before })
  const photo = waitingPhotos.value.find(other => other.id === id)
  if (photo) await keepPhoto(photo)
}

export async function recallPhotos() {
  const kept = await keptPhotos()
  for (const { id, at } of kept) if (Date.now() - at > FORGOTTEN) void forgetPhoto(id)
  const known = new Set(waitingPhotos.value.map(({ id }) => id))
  const mine = kept.filter(photo => !photo.isDraft && !known.has(photo.id))
  waitingPhotos.value = [
    ...mine.map(photo => ({ ...photo, isSending: false, isHeld: Date.now() - photo.at > TONIGHT })),
    ...waitingPhotos.value,
  ].sort((a, b) => a.at - b.at)
}

/** Over when the device has it. */
export async function addPhoto(photo: KeptPhoto) {
  waitingPhotos.value = [...waitingPhotos.value, photo]
  await keepPhoto(photo)
}
export function takePhoto(party: number, place: PhotoPlace, file: File): WaitingPhoto {
  const photo = { id: newClientId(), party, place, file, at: Date.now() }
  void addPhoto(photo)
  return photo
}

export function dropPhoto(id: string) {
  waitingPhotos.value = waitingPhotos.value.filter(photo => photo.id !== id)
  void forgetPhoto(id)
}

const isNew = (before: readonly number[]) => (each: number) => !before.includes(each)

/** What is one photo's isn't taken for another that waits, too. Without the picture's id, they forget what they know. */
async function claim({ id, party, place }: WaitingPhoto, picture: number | undefined) {
  for (const other of waitingPhotos.value)
    if (other.id !== id && other.party === party && other.place === place && other.before)
      await noteBefore(other, picture ? [...other.before, picture] : undefined)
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
    let arrived = before && there?.find(isNew(before))
    if (!arrived) {
      await noteBefore(photo, there)
      await send(party, picture, there, isMain)
      if (there && waitingPhotos.value.some(other => other.id !== id && other.before))
        arrived = (await own(party).catch(() => undefined))?.find(isNew(there))
    }
    dropPhoto(id)
    await claim(photo, arrived)
  } catch (error) {
    // What was refused isn't there, and is refused again unless something changes.
    const isRefused = !isUnclear(error) && !Object(error).isOffline
    mark(id, { isSending: false, ...(isRefused && { isHeld: true }) })
    if (isRefused) void noteBefore(photo, undefined)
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
