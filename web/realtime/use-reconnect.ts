import { useSocketEvent } from './use-socket-event.ts'

/** Reads anew what nobody heard of while the connection was missing, each time that it is back. */
export function useReconnect(catchUp: () => unknown) {
  let wasMissing = false
  const miss = () => {
    wasMissing = true
  }
  useSocketEvent('disconnect', miss)
  useSocketEvent('connect_error', miss)
  useSocketEvent('connect', () => {
    if (wasMissing) void catchUp()
    wasMissing = false
  })
}
