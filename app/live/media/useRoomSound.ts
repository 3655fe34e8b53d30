/*
 * Keeps one media element for every remote audio track that should be heard. Participants and
 * `isHeard` yield the wanted set, and `play` brings the elements into line with it; disposal asks
 * for an empty set, which stops everything.
 */
import type { Track } from 'livekit-client'
import { onScopeDispose, watch } from 'vue'
import type { MediaConnection } from './useMediaConnection.ts'

/** Plays everybody else in the media room as long as `isHeard` holds. */
export function useRoomSound({ participants }: MediaConnection, isHeard: () => boolean) {
  const playing = new Map<Track, HTMLMediaElement>()

  function play(wanted: Set<Track>) {
    for (const [track, element] of playing) {
      if (wanted.has(track)) continue
      playing.delete(track)
      try {
        track.detach(element)
      } catch {
        // The room was left first.
      }
      element.remove()
    }
    for (const track of wanted) if (!playing.has(track)) playing.set(track, track.attach())
  }
  // Returns a new set each time, so the watcher also fires when the tracks are the same. `play`
  // then leaves running elements untouched.
  const heard = () => {
    const tracks = new Set<Track>()
    if (isHeard())
      for (const one of participants.values()) if (!one.isLocal && one.audioTrack) tracks.add(one.audioTrack)
    return tracks
  }
  watch(heard, play, { immediate: true })
  onScopeDispose(() => play(new Set()))
}
