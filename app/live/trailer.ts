import { mediaAddress } from '#core/live/media.ts'
import type { LiveSession } from '#core/records/live.ts'

/** The clip that stands in for the host's picture. */
export const trailerOf = ({ video_enabled, trailer_video_url }: LiveSession): string | undefined =>
  video_enabled ? mediaAddress(trailer_video_url, window.AppConfig?.API_BASE_URL ?? '') : undefined
