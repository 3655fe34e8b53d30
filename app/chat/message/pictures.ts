import { isStored } from '#core/chat/thread.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { shallowPersonal } from '../../session/personal.ts'
import { fetchFile } from './api.ts'

/** Pixels of the room that a picture may take in a chat. */
export const WIDEST = 220
export const HIGHEST = 300
const LEAST = 96

const MOST_AT_ONCE = 4
/** Milliseconds between two looks whether it is one's turn. */
const PAUSE = 200
/** Bytes of the pictures that are kept for whoever scrolls back. */
const ROOM = 40 * 1024 * 1024

export interface Size {
  width: number
  height: number
}
interface Kept {
  bytes: Blob
  size?: Size
}
/** The latest pictures by the id of their file, the newest last. */
const kept = shallowPersonal(() => new Map<ChatMessage['id'], Kept>())

export const knownSize = (id: ChatMessage['id'] | undefined) => kept.value.get(id!)?.size

/** A picture that is sent from here shows at once, and needn't come back. */
export function keepOwnPicture(clientId: string, file: File) {
  if (file.type.startsWith('image/')) remember(clientId, { bytes: file })
}

/** By which id the picture of a message can be had; none as long as it is on its way to the service. */
export function pictureId({ client_id, file_id, id }: ChatMessage): ChatMessage['id'] | undefined {
  if (client_id && kept.value.has(client_id)) return client_id
  return file_id ?? (isStored({ id }) ? id : undefined)
}

/** What of the room a picture takes: as wide as it can be, and cut where it is too long or too flat. */
export function shownSize({ width, height }: Size): Size {
  const shown = Math.max(LEAST, Math.min(WIDEST, width))
  const high = width ? (height * shown) / width : 0
  return { width: shown, height: Math.round(Math.min(HIGHEST, Math.max(LEAST, high))) }
}

async function takeTurn(signal: AbortSignal) {
  window._msgImgFetchCount ??= 0
  while (window._msgImgFetchCount >= MOST_AT_ONCE) {
    await new Promise(resolve => setTimeout(resolve, PAUSE))
    signal.throwIfAborted()
  }
  window._msgImgFetchCount++
}

async function fetchPicture(message: ChatMessage, signal: AbortSignal) {
  await takeTurn(signal)
  try {
    return await fetchFile(message, signal)
  } finally {
    window._msgImgFetchCount!--
  }
}

/** Reads a picture so far that it can be drawn at once. */
async function decode(address: string): Promise<Size> {
  const picture = new Image()
  picture.src = address
  await picture.decode()
  return { width: picture.naturalWidth, height: picture.naturalHeight }
}

/**
 * The picture of a message, which has one, at an address that its owner has to release. Whoever stops waiting aborts it.
 */
export async function loadPicture(message: ChatMessage, signal: AbortSignal) {
  const id = pictureId(message)!
  const before = kept.value.get(id)
  const cache = kept.value
  const bytes = before?.bytes ?? (await fetchPicture(message, signal))
  signal.throwIfAborted()
  const address = URL.createObjectURL(bytes)
  try {
    const size = before?.size ?? (await decode(address))
    signal.throwIfAborted()
    // Somebody else may be signed in by now.
    if (!message.is_self_destruct && cache === kept.value) remember(id, { bytes, size })
    return { address, size }
  } catch (error) {
    URL.revokeObjectURL(address)
    throw error
  }
}

function remember(id: ChatMessage['id'], picture: Kept) {
  const all = kept.value
  all.delete(id)
  all.set(id, picture)
  let room = ROOM
  for (const [other, { bytes }] of [...all].reverse()) {
    room -= bytes.size
    if (room < 0) all.delete(other)
  }
}
