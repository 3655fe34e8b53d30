import { readonly, ref, shallowRef } from 'vue'
import type { Connection } from '#core/globals/realtime.ts'
import type { GiftReceived } from '#core/records/gifts.ts'

type Handler = Parameters<Connection['on']>[1]
interface PendingSocketListener {
  event: string
  handler: Handler
}

/** Whether the connection stands. Written by the bridge. */
export const connected = ref(false)
export const lastGiftReceived = shallowRef<GiftReceived | null>(null)
window.addEventListener('lu:logout', () => {
  lastGiftReceived.value = null
})

/** Listeners that came before the connection was made. */
const pending: PendingSocketListener[] = []

export function attachPending(connection: Connection) {
  for (const { event, handler } of pending.splice(0)) connection.on(event, handler)
}

const getSocket = () => window.GlobalSocketManager
const connection = () => getSocket()?.socket

function isConnected(): boolean {
  connected.value = !!connection()?.connected
  return connected.value
}

/** A screen needn't know whether the connection is there yet: its listener waits until then. */
function on(event: string, handler: Handler) {
  const made = connection()
  if (made) made.on(event, handler)
  else pending.push({ event, handler })
}

function off(event: string, handler: Handler) {
  connection()?.off(event, handler)
  const index = pending.findIndex(waiting => waiting.event === event && waiting.handler === handler)
  if (index >= 0) pending.splice(index, 1)
}

const emit = (event: string, payload?: unknown) => {
  connection()?.emit(event, payload)
}

/** The app's one realtime connection. It is made with the first sign-in and stays the same object from then on. */
export const useSocket = () => ({
  connected: readonly(connected),
  lastGiftReceived: readonly(lastGiftReceived),
  getSocket,
  isConnected,
  on,
  off,
  emit,
})
