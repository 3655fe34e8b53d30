import type { Connection } from '#core/globals/realtime.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import { fetchPart } from '../boot/late-part.ts'
import { loadScript } from '../boot/shared-scripts.ts'

const ringing = [
  'incoming_call',
  'webrtc_signal',
  'call_ended',
  'call_timeout',
  'call_answered_elsewhere',
] as const

/** Fetches the calls with the first connection. What rings meanwhile rings a moment later. */
export async function startCalls(connection: Connection): Promise<void> {
  const early: [event: (typeof ringing)[number], payload: unknown][] = []
  const keepers = ringing.map(event => {
    const keep = (payload: unknown) => early.push([event, payload])
    connection.on(event, keep)
    return () => connection.off(event, keep)
  })
  // They ring for whoever is signed in now, and fetching the calls can take long.
  const stopForgetting = atSessionEnd(() => {
    early.length = 0
  })
  try {
    // The first ring must be heard, and as loud as set.
    await loadScript('/js/call-sounds.js')
    const { hear, useCall } = await fetchPart(() => import('./useCall.ts'))
    useCall().bindSocket(connection)
    for (const [event, payload] of early) hear(event, payload)
  } catch (error) {
    console.error('[App] Calls could not be loaded:', error)
  } finally {
    stopForgetting()
    for (const end of keepers) end()
  }
}
