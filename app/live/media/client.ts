import type { Room } from 'livekit-client'

/** A connection to the media server, not made yet. Its client is large, so it comes with the first room. */
export async function newMediaRoom(): Promise<Room> {
  const { Room } = await import('livekit-client')
  // Everybody gets the quality that their screen can show, and nothing is sent that nobody sees. Not every server
  // knows how to use one connection for both directions.
  return new Room({ adaptiveStream: true, dynacast: true, singlePeerConnection: false })
}
