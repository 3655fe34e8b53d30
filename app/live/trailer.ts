import type { LiveSession } from '#core/records/live.ts'
import { photoAddress } from '../person/photo-address.ts'

/**
 * The clip that stands in for the host's picture. Its address comes from somebody else's device: only a safe one is
 * loaded, or one of our own service's.
 */
export function trailerOf({ video_enabled, trailer_video_url }: LiveSession): string | undefined {
  if (!video_enabled || !trailer_video_url) return
  if (/^https:\/\//i.test(trailer_video_url)) return trailer_video_url
  if (/^\/(?!\/)/.test(trailer_video_url)) return photoAddress(trailer_video_url)
}
