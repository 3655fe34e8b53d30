import { onScopeDispose, shallowRef } from 'vue'
import { fetchRoomToken } from '#core/live/api.ts'
import type { LiveSessionId } from '#core/records/live.ts'
import { useLiveRoom } from './useLiveRoom.ts'

interface Wish {
  sessionId: LiveSessionId
  /** Also send: camera and microphone, or in an audio session the microphone alone. */
  publish: boolean
}

interface Options {
  isAudio: () => boolean
  /** The person has switched their microphone off. */
  isMuted?: () => boolean
  /** Somebody who should be seen or heard can't be. */
  onPublishFailure: () => void
}

/**
 * The one way into the media rooms: two of them are never joined at once, however quickly somebody moves on. Of a person's
 * devices, only one can be in a room. It stays there until they ask for it on another.
 */
export function useMediaConnection({ isAudio, isMuted, onPublishFailure }: Options) {
  /** Sound and picture are missing, and the person can ask for them again. */
  const pendingRetry = shallowRef<Wish | null>(null)
  let askedFor: Wish | undefined
  let attempt: Promise<void> | undefined
  /** Aborted as soon as somebody goes elsewhere. */
  let wish = new AbortController()

  // The client gives up after a while: the others are still there.
  const live = useLiveRoom(publish => {
    if (askedFor) pendingRetry.value = { ...askedFor, publish }
  })

  async function enter({ sessionId, publish }: Wish, signal: AbortSignal) {
    try {
      if (live.room.value) await live.disconnect().catch(() => {})
      signal.throwIfAborted()
      await live.connect(await fetchRoomToken(sessionId, signal), signal)
      if (publish) await (isAudio() ? live.publishMic : live.publishCamera)(isMuted?.())
      if (!signal.aborted) pendingRetry.value = null
    } catch (error) {
      if (signal.aborted) return
      console.warn('[Live] The media room could not be entered:', error)
      await live.disconnect().catch(() => {})
      if (signal.aborted) return
      pendingRetry.value = { sessionId, publish }
      if (publish) onPublishFailure()
    }
  }

  async function enterAfter(previous: Promise<void> | undefined, wanted: Wish, signal: AbortSignal) {
    await previous
    if (!signal.aborted) await enter(wanted, signal)
  }

  /** Never rejects. Does nothing while that room stands or is being entered, unless the person is to be seen from now on. */
  function connectLiveRoom(sessionId: LiveSessionId, publish: boolean): Promise<void> {
    const isThere = askedFor?.sessionId === sessionId && (askedFor.publish || !publish)
    if (isThere && (attempt || live.room.value || live.isTakenOver.value)) return attempt ?? Promise.resolve()
    live.isTakenOver.value = false
    wish.abort()
    wish = new AbortController()
    const { signal } = wish
    askedFor = { sessionId, publish }
    const mine = enterAfter(attempt, askedFor, signal)
    attempt = mine
    void mine.then(() => {
      if (attempt === mine) attempt = undefined
    })
    return mine
  }

  /** Also ends an attempt that is still under way: nobody is heard or seen in a room that they have left. */
  async function leave(): Promise<void> {
    wish.abort()
    askedFor = undefined
    pendingRetry.value = null
    await live.disconnect().catch(() => {})
  }
  onScopeDispose(leave)

  /** Their other device is on the stage, and would fall silent. */
  function stayOut(sessionId: LiveSessionId) {
    askedFor = pendingRetry.value = { sessionId, publish: false }
    live.isTakenOver.value = true
  }
  function retry() {
    const asked = pendingRetry.value
    askedFor = undefined
    pendingRetry.value = null
    if (asked) void connectLiveRoom(asked.sessionId, asked.publish)
  }

  return { ...live, connectLiveRoom, leave, stayOut, pendingRetry, retry }
}
export type MediaConnection = ReturnType<typeof useMediaConnection>
