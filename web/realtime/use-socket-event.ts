import { onScopeDispose } from 'vue'
import type { Connection, HeardEvents, Listener } from '#core/globals/realtime.ts'

/** Listens from the moment that the page has its connection, as long as the calling component is there. */
export function useSocketEvent<Event extends keyof HeardEvents>(event: Event, listener: Listener<Event>) {
  let connection: Connection | null = null
  let isLeft = false
  void window.GlobalSocketManager?.readyPromise.then(made => {
    if (isLeft) return
    connection = made
    connection?.on(event, listener)
  })
  onScopeDispose(() => {
    isLeft = true
    connection?.off(event, listener)
  })
}
