/*
 * Turns the state of a session into the flat record that clients get, for instance when a session
 * starts. Maps and sets become arrays, and times in milliseconds become ISO strings. Viewers and
 * the host's next open party are looked up anew at each call, so the record shows one moment and
 * doesn't follow later changes.
 */
import type { LiveSession } from '#core/records/live.ts'
import { hasMusic } from '../../people/vibe-music.ts'
import type { Person, World } from '../../world.ts'
import { isOver, partiesOf } from '../parties/kept.ts'
import type { Live } from './live.ts'
import { viewersOf } from './sessions.ts'
import { VIP_COINS } from './vip.ts'

/** The next party of a host to which everybody may come. */
const openParty = (world: World, host: Person) =>
  partiesOf(world)
    .filter(party => party.host === host && !party.isCancelled && !party.details.is_invite_only)
    .filter(party => !isOver(world, party))
    .sort((a, b) => a.at - b.at)[0]

/**
 * A missing time gives null, and so would 0.
 */
const iso = (time: number | undefined) => (time ? new Date(time).toISOString() : null)
const named = (person: Person) => ({
  profile_secure_id: person.profile_secure_id,
  name: person.profile.nick_name,
  nickname: person.profile.nick_name,
})

/**
 * The host comes first among the participants, followed by the guests in the order in which they
 * were added.
 */
export function recordOf(world: World, live: Live): LiveSession {
  // Undefined when the host has no such party; the party fields then become false, null and an
  // empty list.
  const party = openParty(world, live.host)
  const { host, wish, goal, guests, invited, hands } = live
  // An ended session says 'ended' even if pausedAt is still set. goal_reached goes by reachedAt,
  // not by comparing count and target. guest_nickname is filled for the format 'date' alone, with
  // the first guest.
  return {
    live_session_id: live.id,
    host_profile_secure_id: host.profile_secure_id,
    host_nickname: host.profile.nick_name,
    host_avatar_url: host.profile.primary_photo_url ?? null,
    host_trust_score: host.profile.reputation_score ?? null,
    title: wish.title ?? '',
    format: wish.format,
    max_guests: wish.max_guests,
    audience_type: wish.audience_type,
    video_enabled: wish.video_enabled,
    trailer_video_url: live.trailer,
    vibe_music_url: hasMusic(wish.vibe_id) ? `/static/vibes/${wish.vibe_id}.wav` : null,
    mood: wish.mood,
    status: live.endedAt ? 'ended' : live.pausedAt ? 'paused' : 'live',
    started_at: new Date(live.startedAt).toISOString(),
    paused_at: iso(live.pausedAt),
    ended_at: iso(live.endedAt),
    viewer_count: viewersOf(live).size,
    goal_title: goal.title,
    goal_coin_target: goal.target,
    current_coin_count: goal.count,
    goal_reached: !!goal.reachedAt,
    goal_achieved_at: iso(goal.reachedAt),
    guests: [...guests].map(named),
    pending_guests: [...invited].map(([person, { until }]) => ({
      ...named(person),
      expires_at: new Date(until).toISOString(),
    })),
    requests: [...hands].map(([person, at]) => ({ ...named(person), raised_at: new Date(at).toISOString() })),
    guest_nickname: wish.format === 'date' ? ([...guests][0]?.profile.nick_name ?? null) : null,
    participants: [host, ...guests].map(person => ({
      nickname: person.profile.nick_name,
      is_host: person === host,
    })),
    vip_request_coins: VIP_COINS,
    is_party_host: !!party,
    host_party_id: party?.party_id ?? null,
    party_media_preview: (party?.media ?? [])
      .filter(({ media_type }) => media_type === 'image')
      .map(({ media_id, media_url }) => ({ media_id, media_url })),
  }
}
