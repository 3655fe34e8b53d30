import type { Connection } from '#core/globals/realtime.ts'
import { fetchPart } from '../boot/late-part.ts'
import { loadScript } from '../boot/shared-scripts.ts'

/** Fetches the calls with the first connection. What rings meanwhile rings a moment later. */
export async function startCalls(connection: Connection): Promise<void> {
  const early: [event: string, payload: unknown][] = []
  const ringing = ['incoming_call', 'webrtc_signal', 'call_ended', 'call_timeout', 'call_answered_elsewhere']
  const keepers = ringing.map(event => {
    const keep = (payload: unknown) => early.push([event, payload])
    connection.on(event, keep)
    return () => connection.off(event, keep)
  })
  // They ring for whoever is signed in now, and fetching the calls can take long.
  const forget = () => {
    early.length = 0
  }
  window.addEventListener('lu:logout', forget)
  try {
    // The first ring must be heard, and as loud as set.
    await loadScript('/js/call-sounds.js')
    const { hear, useCall } = await fetchPart(() => import('./useCall.ts'))
    useCall().bindSocket(connection)
    for (const [event, payload] of early) hear(event, payload)
  } catch (error) {
    console.error('[App] Calls could not be loaded:', error)
  } finally {
    window.removeEventListener('lu:logout', forget)
    for (const end of keepers) end()
  }
}
