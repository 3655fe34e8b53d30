/*
 * Derives what a discovery card shows from a user record: name, photos, presence, plans in common,
 * interests and small signs. The functions share no state and don't call each other, so they can
 * be used in any order. Missing fields lead to a fallback or to `undefined`, which stands for
 * nothing to show. `activity` is given the current time, so it reads no clock itself.
 */
import type { DiscoveryUserCard } from '#core/records/discovery.ts'
import { photoAddress } from '../person/photo-address.ts'
import { useStaticUrl } from '../profile/useStaticUrl.ts'

const HOUR = 3600_000
/** A trust score up to this one belongs to somebody new. */
const NEWCOMER = 20
const SHARED_VIBE = 0.55
const INTERESTS_SHOWN = 2

export const cardName = (user: DiscoveryUserCard): string => user.nickname || user.nick_name || ''

/** Addresses of the card's photos; `undefined` where there is no picture. Never empty. */
export function photoSlots(user: DiscoveryUserCard): (string | undefined)[] {
  // An empty `photos` still wins over `photo_urls`, since `??` passes over only null and
  // undefined; the profile photo then fills the single slot.
  const given = user.photos ?? user.photo_urls ?? []
  const slots = (given.length ? given : [user.profile_photo]).map(slot =>
    photoAddress(typeof slot === 'string' ? slot : slot?.photo_url),
  )
  // The thumbnail takes the first slot only when there is no video address; later photos stay.
  if (!user.explorer_video_url && user.explorer_video_thumbnail_url)
    slots[0] = useStaticUrl().resolveStatic(user.explorer_video_thumbnail_url)
  return slots
}

/** Whether somebody is or was there lately. */
export function activity(
  user: DiscoveryUserCard,
  now: number,
): { label: string; dot: 'now' | 'idle' | 'past' } | undefined {
  if (user.trust_tier === 'at_risk') return
  if (user.online_status === 'online') return { label: 'Active now', dot: 'now' }
  if (user.online_status === 'idle') return { label: 'Recently active', dot: 'idle' }
  // A missing or unreadable date gives NaN, which fails both comparisons, so no label comes back.
  const ago = now - Date.parse(user.last_active ?? '')
  if (ago < 24 * HOUR) return { label: 'Active today', dot: 'past' }
  if (ago < 7 * 24 * HOUR) return { label: 'Active this week', dot: 'past' }
}

/** What both will go to, the parties first. */
export function attending(user: DiscoveryUserCard): { name?: string; more?: string } | undefined {
  if (user.trust_tier === 'at_risk') return
  const nameOf = (entry: string | { title?: string; name?: string }) =>
    typeof entry === 'string' ? entry : (entry.title ?? entry.name)
  const { shared_parties: parties, shared_events: events, mutual_parties: mutual } = user
  if (parties?.length) {
    const more = parties.length > 1 ? `+${parties.length - 1} more` : undefined
    return { name: nameOf(parties[0]!), more }
  }
  const other = events?.[0] ?? mutual?.[0]
  return other ? { name: nameOf(other) } : undefined
}

/**
 * No score counts as new, and so does exactly 20.
 */
export const isNewcomer = ({ reputation_score }: DiscoveryUserCard): boolean =>
  !reputation_score || reputation_score <= NEWCOMER

/**
 * Order decides: "Casual friendship" holds two goals and gets ✨ because `casual` stands before
 * `friendship`.
 */
const goals = { serious: '💍', marriage: '💍', casual: '✨', friendship: '👋', networking: '💼' }
/** The sign of the first goal that the text names. */
export function goalSign(lookingFor: string): string {
  const text = lookingFor.toLowerCase()
  return Object.entries(goals).find(([goal]) => text.includes(goal))?.[1] ?? '💫'
}

/** Interests in common: some by name, the rest as a number. */
export function interests(user: DiscoveryUserCard): { names: string[]; rest?: string } {
  const count = user.shared_interests ?? 0
  const names = (user.shared_interest_names ?? []).slice(0, INTERESTS_SHOWN)
  if (!names.length) return { names, rest: count > 0 ? `${count} shared interests` : undefined }
  // The total includes the names shown: 5 shared with 2 shown gives "+3 more".
  return { names, rest: count > names.length ? `+${count - names.length} more` : undefined }
}

export const sharedVibe = (user: DiscoveryUserCard): string | undefined =>
  (user.persona_match_strength ?? 0) >= SHARED_VIBE ? user.persona_labels?.[0] : undefined
