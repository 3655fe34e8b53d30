import { listenWhenConnected } from './when-connected.ts'

/**
 * Calls back whenever the connection stands again after it was missing: nobody heard what was told meanwhile. Returns what
 * ends that.
 */
export function onReconnect(catchUp: () => unknown): () => void {
  let wasMissing = false
  const miss = () => {
    wasMissing = true
  }
  return listenWhenConnected({
    disconnect: miss,
    connect_error: miss,
    connect() {
      if (wasMissing) void catchUp()
      wasMissing = false
    },
  })
}
