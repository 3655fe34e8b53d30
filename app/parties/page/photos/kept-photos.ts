import { fileStore } from '#core/page/file-store.ts'
import { PHOTO_DATABASE } from '#core/storage/photos.ts'
import { whoIsHere } from '../../../session/who-is-here.ts'
import type { PhotoPlace } from './places.ts'

export interface KeptPhoto {
  id: string
  party: number
  place: PhotoPlace
  file: File
  /** Milliseconds since the epoch. */
  at: number
  /** Chosen for a party whose host hasn't saved it yet; `party` is 0 for a new one. Nobody sends it before. */
  isDraft?: boolean
  /** Becomes the party's main picture, whichever there are. */
  isMain?: boolean
  /** Which of the person's photos were there before it was sent, should the answer get lost. */
  before?: number[]
}

// Without such a store, photos last as long as the app runs.
const own = () => fileStore<KeptPhoto>(PHOTO_DATABASE + whoIsHere())
export const keepPhoto = (photo: KeptPhoto) => own().keep(photo)
export const forgetPhoto = (id: string) => own().forget(id)
export const keptPhotos = () => own().all()
