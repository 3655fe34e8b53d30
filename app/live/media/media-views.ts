/*
 * Derives what the stages look up from the connection's shallow-reactive map and set. A
 * participant's change arrives as a replaced entry, which is enough to recompute, and callers get
 * a new collection instead of the connection's own.
 */
import type { Track } from 'livekit-client'
import { computed } from 'vue'
import type { MediaConnection } from './useMediaConnection.ts'

/** Who is seen and heard, by `profile_secure_id`, as the stages draw it. */
export function useMediaViews({
  participants,
  activeSpeakers,
}: Pick<MediaConnection, 'participants' | 'activeSpeakers'>) {
  return {
    participantTracks: computed(() => {
      const tracks = new Map<string, Track>()
      for (const { identity, videoTrack } of participants.values())
        if (videoTrack) tracks.set(identity, videoTrack)
      return tracks
    }),
    activeSpeakers: computed(() => new Set(activeSpeakers)),
    mutedSpeakers: computed(
      () => new Set([...participants.values()].filter(one => one.micMuted).map(one => one.identity)),
    ),
  }
}
