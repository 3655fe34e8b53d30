import { PHOTO_DATABASE } from '#core/storage/photos.ts'
import type { PhotoPlace } from './places.ts'

const STORE = 'photos'

export interface KeptPhoto {
  id: string
  /** Who took it: somebody else may sign in on this device. */
  owner: number | string | null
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

const settled = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

async function inStore<T>(
  mode: IDBTransactionMode,
  run: (store: IDBObjectStore) => IDBRequest<T>,
): Promise<T> {
  const opening = indexedDB.open(PHOTO_DATABASE)
  opening.onupgradeneeded = () => opening.result.createObjectStore(STORE, { keyPath: 'id' })
  const database = await settled(opening)
  try {
    return await settled(run(database.transaction(STORE, mode).objectStore(STORE)))
  } finally {
    database.close()
  }
}

// Without such a store, photos last as long as the app runs.
export const keepPhoto = (photo: KeptPhoto) => inStore('readwrite', store => store.put(photo)).catch(() => {})
export const forgetPhoto = (id: string) => inStore('readwrite', store => store.delete(id)).catch(() => {})
export const keptPhotos = (): Promise<KeptPhoto[]> =>
  inStore('readonly', store => store.getAll()).catch(() => [])
