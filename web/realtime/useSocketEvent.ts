import { onScopeDispose } from 'vue'
import type { HeardEvents, Listener } from '#core/globals/realtime.ts'
import { listenWhenConnected } from './when-connected.ts'

/** Listens from the moment that the page has its connection, as long as the calling component is there. */
export const useSocketEvent = <Event extends keyof HeardEvents>(event: Event, listener: Listener<Event>) =>
  onScopeDispose(listenWhenConnected({ [event]: listener }))
