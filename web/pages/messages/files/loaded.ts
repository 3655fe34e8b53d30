import { onScopeDispose, shallowReactive } from 'vue'
import type { ChatMessage } from '#core/records/chat.ts'
import { fetchFile } from './api.ts'
import { enqueueFileRequest } from './queue.ts'
import { harmless } from './types.ts'

type Message = Pick<ChatMessage, 'id'>

export interface LoadedFile {
  bytes: Blob
  /** Good for this page. */
  address: string
}
/** By message. They stay as long as the page: whoever comes back to a conversation has its pictures at once. */
const loaded = shallowReactive(new Map<string, LoadedFile>())
const loading = new Map<string, Promise<LoadedFile>>()
let isLeft = false

export const loadedFile = ({ id }: Message): LoadedFile | undefined => loaded.get(String(id))

/** For a file that needn't be fetched, since it came from here. */
export function keepFile({ id }: Message, bytes: Blob): LoadedFile {
  const file = { bytes, address: URL.createObjectURL(bytes) }
  loaded.set(String(id), file)
  return file
}

export function dropFile({ id }: Message) {
  const file = loadedFile({ id })
  if (file) URL.revokeObjectURL(file.address)
  loaded.delete(String(id))
}

/** The same file belongs to a message that has its final id now. */
export function renameFile(from: Message, to: Message) {
  const file = loadedFile(from)
  if (file) loaded.set(String(to.id), file)
}

/** The file of a message, fetched once. */
export function loadFile(message: Message): Promise<LoadedFile> {
  const id = String(message.id)
  const known = loadedFile(message)
  if (known) return Promise.resolve(known)
  const running =
    loading.get(id) ??
    enqueueFileRequest(() => fetchFile(message.id))
      .then(bytes => {
        if (isLeft) throw new Error('Nobody waits for this file any more')
        return loadedFile(message) ?? keepFile(message, harmless(bytes))
      })
      .finally(() => loading.delete(id))
  loading.set(id, running)
  return running
}

/** For the page: gives the memory back at its end. */
export const useLoadedFiles = () =>
  onScopeDispose(() => {
    isLeft = true
    for (const { address } of loaded.values()) URL.revokeObjectURL(address)
    loaded.clear()
  })
