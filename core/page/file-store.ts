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
      const transaction = database.transaction(STORE, mode)
      // Before that, a page that ends takes it back.
      const committed = new Promise((resolve, reject) => {
        transaction.oncomplete = resolve
        transaction.onabort = () => reject(transaction.error)
      })
      const [result] = await Promise.all([settled(run(transaction.objectStore(STORE))), committed])
      return result
    } finally {
      database.close()
    }
  }
  return {
    keep: (file: Kept) => inStore('readwrite', store => store.put(file)).catch(() => {}),
    forget: (id: string) => inStore('readwrite', store => store.delete(id)).catch(() => {}),
    /** Done also when the page is left right after. */
    forgetAll: () => void globalThis.indexedDB?.deleteDatabase(name),
    all: (): Promise<Kept[]> => inStore('readonly', store => store.getAll()).catch(() => []),
  }
}
