import { inMinutes, secondsSince } from '#core/live/elapsed.ts'
import { mediaAddress } from '#core/live/media.ts'
import type { LiveSession } from '#core/records/live.ts'
import { apiBase } from '#web/http/api-base.ts'

/** Pictures of a host's party that a card has room for. */
const MOST_PHOTOS = 3

const formats: Record<string, string> = { multi: 'MULTI', date: '1:1', audio: 'AUDIO' }
export const formatLabel = ({ format }: Pick<LiveSession, 'format'>): string => formats[format!] ?? 'SOLO'

/** "45s", "1m 5s", "75m 3s" on air. A device whose clock is slow starts at 0. */
export function formatDuration(startedAt: string | null | undefined, now: number): string {
  const seconds = secondsSince(startedAt, now)
  return seconds === undefined ? '' : inMinutes(Math.max(0, seconds))
}

const address = (given: unknown) => mediaAddress(given, apiBase('keep'))

export const trailerOf = ({ video_enabled, trailer_video_url }: LiveSession) =>
  video_enabled === true ? address(trailer_video_url) : undefined

/** What a party of the host's looks like. */
export const partyPhotosOf = ({ is_party_host, party_media_preview: media }: LiveSession): string[] =>
  is_party_host === true && Array.isArray(media)
    ? media.flatMap(item => address(item?.media_url) ?? []).slice(0, MOST_PHOTOS)
    : []
