const STORE = 'photos'

const settled = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

/** A database of this name on the device, for files that the service hasn't got yet. Where there is none, nothing is kept. */
export function fileStore<Kept extends { id: string }>(name: string) {
  async function inStore<T>(
    mode: IDBTransactionMode,
    run: (store: IDBObjectStore) => IDBRequest<T>,
  ): Promise<T> {
    const opening = indexedDB.open(name)
    opening.onupgradeneeded = () => opening.result.createObjectStore(STORE, { keyPath: 'id' })
    const database = await settled(opening)
    try {
      return await settled(run(database.transaction(STORE, mode).objectStore(STORE)))
    } finally {
      database.close()
    }
  }
  return {
    keep: (file: Kept) => inStore('readwrite', store => store.put(file)).catch(() => {}),
    forget: (id: string) => inStore('readwrite', store => store.delete(id)).catch(() => {}),
    all: (): Promise<Kept[]> => inStore('readonly', store => store.getAll()).catch(() => []),
  }
}
