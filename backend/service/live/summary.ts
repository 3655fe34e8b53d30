/*
 * Gives hosts the figures of their own session and the list of those watching it. Both functions
 * get the session through ownLive, which refuses unknown sessions and people who aren't the host,
 * and they work during a session as well as after its end.
 */
import type { LiveSessionSummary, LiveViewer } from '#core/records/live.ts'
import type { Person, World } from '../../world.ts'
import { hasLiked, isMatch } from '../likes.ts'
import { isVerifiedGuest } from './audience.ts'
import { ownLive, viewersOf } from './sessions.ts'

export function summaryOf(world: World, me: Person, id: unknown): LiveSessionSummary {
  const { wish, startedAt, endedAt, sums } = ownLive(world, me, id)
  // Hosts don't count among their own fans. The highest values come first, so the cut to ten below
  // keeps the top ones.
  const fans = [...sums.fans].filter(([fan]) => fan !== me).sort(([, a], [, b]) => b - a)
  // A session still running is measured up to now, and part seconds are dropped: 90,500 ms gives
  // 90.
  return {
    format: wish.format,
    duration_seconds: Math.floor(((endedAt ?? world.now()) - startedAt) / 1000),
    peak_viewers: sums.peak,
    peak_listeners: sums.peak,
    hearts_count: sums.hearts,
    gifts_total_coins: sums.coins,
    speakers_count: sums.speakers.size,
    chemistry_score: null,
    messages_count: sums.messages,
    new_matches_count: sums.matches,
    top_fans: fans.slice(0, 10).map(([{ profile_secure_id, profile }]) => ({
      nickname: profile.nick_name,
      profile_secure_id,
    })),
  }
}

/** The people who watch, as their host sees them. */
export const viewersFor = (world: World, me: Person, id: unknown): LiveViewer[] =>
  [...viewersOf(ownLive(world, me, id))].map(([person, { at }]) => ({
    profile_secure_id: person.profile_secure_id,
    nickname: person.profile.nick_name,
    avatar_url: person.profile.primary_photo_url ?? null,
    trust_score: person.profile.reputation_score ?? null,
    joined_at: new Date(at).toISOString(),
    is_match: isMatch(world, me, person),
    // Whoever is a match is listed as one.
    is_following: hasLiked(world, me, person) && !isMatch(world, me, person),
    verified: isVerifiedGuest(person),
  }))
