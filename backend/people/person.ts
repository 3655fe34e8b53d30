/*
 * Turns the short description of a sample person into a full record with profile, settings,
 * photos, sitter and wallet. `person` first settles the id, email and settings, then lays the
 * sample's profile over `blank`, and puts the derived fields on top. What depends on the merged
 * profile, such as the trust tier, comes last. The result rests on the sample and `now` alone,
 * without chance, so a reset brings back the same people.
 */
import { createHash } from 'node:crypto'
import type { OwnProfile } from '#core/records/profile.ts'
import type { UserSettings } from '#core/records/settings.ts'
import { defaultSettings } from '#core/settings/defaults.ts'
import type { Sitter } from '../portraits/looks.ts'
import { tierOf } from '../service/trust.ts'
import type { Person } from '../world.ts'

const DAY = 24 * 3600_000

/** 32 hexadecimal digits, the same at every start. */
export const secureId = (n: number) => createHash('md5').update(`person ${n}`).digest('hex')

/** Where everybody lives around, unless a sample says otherwise. */
export const CITY = { latitude: 40.7128, longitude: -74.006 }

/** Everything a profile can say, so far unsaid. */
const blank: Omit<Required<OwnProfile>, 'photo_url'> = {
  user_id: 0,
  profile_secure_id: '',
  nick_name: '',
  email: '',
  created_date: '',
  full_name: null,
  phone: null,
  age: null,
  gender: null,
  photos: [],
  primary_photo_url: null,
  explorer_video_url: null,
  explorer_video_thumbnail_url: null,
  bio: null,
  looking_for: null,
  career: null,
  interests: [],
  height: null,
  weight: null,
  ethnicity: null,
  body_type: null,
  language: null,
  relationship_status: null,
  has_kids: null,
  want_kids: null,
  education_level: null,
  smoking: null,
  drinking: null,
  religion: null,
  latitude: null,
  longitude: null,
  reputation_score: 20,
  is_verified_identity: false,
  liveness_verified: false,
  email_verified: false,
  phone_verified: false,
  age_verified: false,
  verification_provider: null,
  verified_date_time: null,
  mfa_enabled: false,
  has_password: true,
  has_google_linked: false,
  has_facebook_linked: false,
  onboarding_completed: false,
  needs_tos_acceptance: false,
  is_admin: false,
  trust_tier: 'new',
  min_age: null,
  max_age: null,
  max_distance: null,
  show_online_status: true,
  conversation_count: 0,
}

export interface Sample {
  /**
   * Must not be empty unless the profile brings its own `nick_name`: otherwise the first letter is
   * made a capital, so that "ana" shows as "Ana".
   */
  nickname: string
  email?: string
  user_id: number
  crowd?: boolean
  /** Days since the account was made. */
  days?: number
  /** How many drawn photos the profile has. */
  photos?: number
  tips?: string[]
  looks?: Sitter['looks']
  /** The part of town. */
  place?: string
  /**
   * Ids, email, creation date, photos, trust tier and the four values taken from the settings are
   * overwritten in `person`, so setting them here has no effect.
   */
  profile?: Partial<OwnProfile>
  settings?: Partial<UserSettings>
  /** Earned with gifts. */
  points?: number
}

const photosOf = (id: string, count: number) =>
  Array.from({ length: count }, (_, n) => ({
    id: n + 1,
    photo_url: `/photos/${id}/${n + 1}.svg`,
    is_primary: n === 0,
  }))

/** A whole person from what a sample says of them. Lists are copied: the sample serves every reset. */
export function person(sample: Sample, now: number): Person {
  const { nickname, user_id } = sample
  const email = sample.email ?? `${nickname}@lumora.example`
  const id = secureId(user_id)
  // Later sources win, and a sample without settings is simply skipped. The new object in front
  // keeps `defaultSettings` itself unchanged.
  const settings: UserSettings = Object.assign({ id: user_id }, defaultSettings, sample.settings)
  const photos = photosOf(id, sample.photos ?? 0)
  // Filling a copy is ten times quicker than spreading one big record into another.
  const profile: OwnProfile = Object.assign({ ...blank }, sample.profile, {
    user_id,
    profile_secure_id: id,
    nick_name: sample.profile?.nick_name ?? nickname[0]!.toUpperCase() + nickname.slice(1),
    email,
    created_date: new Date(now - (sample.days ?? 0) * DAY).toISOString(),
    photos,
    primary_photo_url: photos[0]?.photo_url ?? null,
    interests: [...(sample.profile?.interests ?? [])],
    min_age: settings.min_age,
    max_age: settings.max_age,
    max_distance: settings.max_distance,
    show_online_status: settings.show_online_status,
  })
  // Has to follow the merge, since a sample may bring its own score. One that leaves it out has
  // the 20 of `blank`; an explicit null counts as 0.
  profile.trust_tier = tierOf(profile.reputation_score ?? 0)
  // A date from the sample stays; otherwise the identity counts as verified on the day the account
  // was made.
  if (profile.is_verified_identity) profile.verified_date_time ??= profile.created_date
  return {
    nickname,
    email,
    password: 'lumora-demo',
    user_id,
    profile_secure_id: id,
    crowd: sample.crowd ?? false,
    place: sample.place ?? null,
    sitter: {
      seed: user_id,
      gender: profile.gender,
      age: profile.age,
      ethnicity: profile.ethnicity,
      looks: sample.looks,
    },
    profile,
    settings,
    tips: [...(sample.tips ?? ['safety_primer'])],
    gates: {},
    wallet: { balance_cents: 12_000, points_balance: sample.points ?? 450 },
  }
}
