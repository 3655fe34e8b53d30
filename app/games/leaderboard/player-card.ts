import type { Opponent } from '#core/games/opponent.ts'
import type { LeaderboardRow } from '#core/records/games.ts'
import type { PublicProfile, VerificationBadges } from '#core/records/people.ts'

/** Somebody from the leaderboard, or the sender of a challenge, of whom less is known. */
export interface PlayerRow extends Pick<LeaderboardRow, 'name' | 'avatar' | 'profile_secure_id'> {
  user_id: number | null
  rank: number | null
  score: number | null
}

/** Records of others may lack anything, and some name a field differently. */
export type PlayerProfile = Partial<
  Omit<PublicProfile, 'verification_badges'> & {
    distance: string | number
    trust_score: number
    verification_badges: AnyBadges
  }
>
type AnyBadges = Partial<
  VerificationBadges &
    Record<
      | 'has_gov_id'
      | 'identity_verified'
      | 'has_liveness'
      | 'liveness_verified'
      | 'has_phone'
      | 'phone_verified',
      boolean
    >
>

const INTERESTS = 5

const badges: { label: string; icon: string; tone: string; flags: (keyof AnyBadges)[] }[] = [
  {
    label: 'ID Verified',
    icon: 'verified_user',
    tone: 'amber',
    flags: ['gov_id', 'has_gov_id', 'identity_verified'],
  },
  {
    label: 'Liveness',
    icon: 'face',
    tone: 'magenta',
    flags: ['liveness', 'has_liveness', 'liveness_verified'],
  },
  { label: 'Phone', icon: 'phone_iphone', tone: 'clear', flags: ['phone', 'has_phone', 'phone_verified'] },
]

/** Some tell only how many there are. */
const listed = (interests: unknown): string[] =>
  Array.isArray(interests) ? interests.slice(0, INTERESTS) : []

/** What a player's card shows of them. */
export function playerCard(row: PlayerRow, profile: PlayerProfile | null) {
  const { reputation_score, trust_score, shared_interests, interests, verification_badges } = profile ?? {}
  const flags: AnyBadges = verification_badges ?? {}
  return {
    name: profile?.nickname || profile?.nick_name || row.name,
    age: profile?.age || null,
    photo: profile?.primary_photo_url || profile?.profile_photo || row.avatar,
    /** Nothing as long as nobody knows: a score of 0 would be a judgement. */
    trust: profile && { score: reputation_score ?? trust_score ?? 0, tier: profile.trust_tier },
    isActive: profile?.online_status === 'online',
    distance: profile?.distance_label || profile?.distance || null,
    compatibility: profile?.compatibility_score ?? null,
    interests: [shared_interests, interests].map(listed).find(({ length }) => length) ?? [],
    badges: badges.filter(badge => badge.flags.some(flag => flags[flag] === true)),
    profileSecureId: profile?.profile_secure_id || row.profile_secure_id,
  }
}

/** The player as somebody to challenge. */
export function asOpponent(row: PlayerRow, profile: PlayerProfile | null): Opponent {
  const nick_name = profile?.nick_name || row.name
  return {
    profile_secure_id: profile?.profile_secure_id || row.profile_secure_id || undefined,
    nickname: profile?.nickname || nick_name,
    nick_name,
    profile_photo: profile ? profile.primary_photo_url : row.avatar,
    online_status: profile?.online_status,
  }
}
