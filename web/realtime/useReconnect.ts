import { onScopeDispose } from 'vue'
import { onReconnect } from './on-reconnect.ts'

/** The same as `onReconnect`, as long as the calling component is there. */
export const useReconnect = (catchUp: () => unknown) => onScopeDispose(onReconnect(catchUp))
