import { onScopeDispose, readonly, ref } from 'vue'
import type { Connection, HeardEvents, Listener } from '#core/globals/realtime.ts'
import type { GiftReceived } from '#core/records/gifts.ts'
import { shallowPersonal } from '../session/personal.ts'

type Event = keyof HeardEvents
interface PendingSocketListener {
  event: Event
  handler: Listener<never>
}

/** Whether the connection stands. Written by the bridge. */
export const connected = ref(false)
/** Written by the gifts. */
export const lastGiftReceived = shallowPersonal<GiftReceived | null>(() => null)

/** Listeners that came before the connection was made. */
const pending: PendingSocketListener[] = []

export function attachPending(connection: Connection) {
  for (const { event, handler } of pending.splice(0)) connection.on(event, handler as Listener<Event>)
}

const getSocket = () => window.GlobalSocketManager
const connection = () => getSocket()?.socket

function isConnected(): boolean {
  connected.value = !!connection()?.connected
  return connected.value
}

/** A screen needn't know whether the connection is there yet: its listener waits until then. */
const on: Connection['on'] = (event, handler) => {
  const made = connection()
  if (made) made.on(event, handler)
  else pending.push({ event, handler })
}

const off: Connection['off'] = (event, handler) => {
  connection()?.off(event, handler)
  const index = pending.findIndex(waiting => waiting.event === event && waiting.handler === handler)
  if (index >= 0) pending.splice(index, 1)
}

const emit: Connection['emit'] = (event, payload) => connection()?.emit(event, payload)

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

/**
 * Listens as long as the calling component is there, also while it is kept alive out of sight. For several events at
 * once: `onScopeDispose(listen(useSocket(), { … }))`.
 */
export function useSocketEvent<Name extends Event>(event: Name, handler: Listener<Name>) {
  on(event, handler)
  onScopeDispose(() => off(event, handler))
}
