import { useSocket } from './useSocket.ts'

/**
 * Calls back whenever the connection stands again after it was missing: nobody heard what was told meanwhile.
 * Returns what ends that.
 */
export function onReconnect(catchUp: () => unknown): () => void {
  const { on, off } = useSocket()
  let wasMissing = false
  const miss = () => {
    wasMissing = true
  }
  // Whoever signs in next has everything read anew anyway.
  const forget = () => {
    wasMissing = false
  }
  const handlers = {
    disconnect: miss,
    connect_error: miss,
    connect() {
      if (wasMissing) catchUp()
      wasMissing = false
    },
  }
  for (const [event, handler] of Object.entries(handlers)) on(event, handler)
  window.addEventListener('lu:logout', forget)
  return () => {
    for (const [event, handler] of Object.entries(handlers)) off(event, handler)
    window.removeEventListener('lu:logout', forget)
  }
}
