import type { Party, PartyMedia } from '#core/records/parties.ts'

export type ShownMedia = Pick<PartyMedia, 'media_url' | 'media_type'>

/** The party's own pictures and videos, the main picture first. Short records have that one only. */
export function mediaOf({ media, media_url }: Party): ShownMedia[] {
  if (media?.length) return media.toSorted((one, other) => Number(other.is_primary) - Number(one.is_primary))
  return media_url ? [{ media_url, media_type: 'image' }] : []
}
