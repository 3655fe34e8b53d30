/*
 * Imitates as much of the media client as the connection uses: participants whose sent sources are
 * two flags, and a room that records its listeners. A test calls `arrive`, `enter` or `exit`, and
 * the listeners run synchronously, so their effects can be checked on the next line. Disconnecting
 * also reports itself, without a reason.
 */
import type { Room } from 'livekit-client'
import { vi } from 'vitest'

/** Somebody in a media room without a server. */
export function scriptedParticipant(identity: string, isLocal = false) {
  const sent = { camera: false, microphone: false }
  type Source = keyof typeof sent
  const switchOn = (source: Source) =>
    vi.fn(async (isOn: boolean) => {
      sent[source] = isOn
    })
  const trackOf = (source: Source) => ({ source, attach: vi.fn(), detach: vi.fn(), stop: vi.fn() })
  return {
    identity,
    isLocal,
    sent,
    createTracks: vi.fn(async ({ video }: { video?: unknown; audio?: unknown }) => [
      trackOf(video ? 'camera' : 'microphone'),
    ]),
    publishTrack: vi.fn(async ({ source }: { source: Source }) => {
      sent[source] = true
    }),
    setCameraEnabled: switchOn('camera'),
    setMicrophoneEnabled: switchOn('microphone'),
    // Makes a new track object with every lookup, so two lookups of the same source are never
    // identical.
    getTrackPublication: (source: Source) =>
      sent[source] ? { track: trackOf(source), isMuted: false } : undefined,
  }
}

/** A media room without a server, for tests: `arrive` plays what the client tells. */
export function scriptedRoom() {
  const heard: [event: string, listener: (...args: unknown[]) => void][] = []
  const others = new Map<string, ReturnType<typeof scriptedParticipant>>()
  const room = {
    options: {},
    remoteParticipants: others,
    localParticipant: scriptedParticipant('me', true),
    on(event: string, listener: () => void) {
      heard.push([event, listener])
      // Returns the room because the listeners are registered in one chain.
      return room
    },
    connect: vi.fn(async () => {}),
    disconnect: vi.fn(async () => arrive('disconnected')),
  }
  function arrive(event: string, ...args: unknown[]) {
    for (const [name, listener] of heard) if (name === event) listener(...args)
  }
  return {
    ...room,
    arrive,
    /** With a camera and a microphone that are on. */
    enter(identity: string) {
      const one = scriptedParticipant(identity)
      // Set before the event goes out: the listener reads the publications while it runs, and
      // would otherwise record somebody silent and without a picture.
      Object.assign(one.sent, { camera: true, microphone: true })
      others.set(identity, one)
      arrive('participantConnected', one)
      return one
    },
    exit(identity: string) {
      const one = others.get(identity)
      // `one` is fetched first, since the event still has to carry whoever has been removed.
      others.delete(identity)
      arrive('participantDisconnected', one)
    },
    asRoom: room as unknown as Room,
  }
}
