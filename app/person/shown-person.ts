import type { DiscoveryUserCard } from '#core/records/discovery.ts'
import { photoAddress } from './photo-address.ts'

/**
 * What the short profile reads of somebody, all of it optional: a card of a search has it, and a public profile with
 * its like state.
 */
export interface ShownPerson
  extends Pick<
    DiscoveryUserCard,
    | 'nickname'
    | 'nick_name'
    | 'age'
    | 'photos'
    | 'profile_photo'
    | 'gifts_received_count'
    | 'trust_tier'
    | 'reputation_score'
    | 'verification_badges'
    | 'bio'
    | 'looking_for'
    | 'has_conversation'
    | 'has_pending_invitation'
    | 'is_match'
    | 'has_liked'
    | 'allow_direct_message'
    | 'allow_direct_call'
    | 'call_gift_min_cents'
  > {
  /** Miles. */
  distance?: number | string | null
}

/** The addresses of somebody's photos in order; a single one stands in where the list yields none. */
export function galleryOf(
  photos: DiscoveryUserCard['photos'] | null,
  ...single: (string | null | undefined)[]
): string[] {
  const listed = (photos ?? []).map(photo => (typeof photo === 'string' ? photo : photo?.photo_url))
  const given = listed.filter(photo => !!photo && typeof photo === 'string')
  const shown = given.length ? given : single.filter(photo => !!photo).slice(0, 1)
  return shown.map(photo => photoAddress(photo)!)
}
