import { createHash } from 'node:crypto'
import type { Person } from '../world.ts'

/** 32 hexadecimal digits, the same at every start. */
const secureId = (n: number) => createHash('md5').update(`person ${n}`).digest('hex')

type Sample = Partial<Omit<Person, 'profile'>> & { profile?: Partial<Person['profile']> }

const sample = (nickname: string, userId: number, more: Sample = {}): Person => {
  const email = `${nickname}@lumora.example`
  const id = secureId(userId)
  return {
    nickname,
    email,
    password: 'lumora-demo',
    user_id: userId,
    profile_secure_id: id,
    second_factor: false,
    settings: { id: userId },
    tips: ['safety_primer'],
    ...more,
    profile: {
      user_id: userId,
      profile_secure_id: id,
      nick_name: nickname[0]!.toUpperCase() + nickname.slice(1),
      email,
      age: 29,
      gender: 'Female',
      looking_for: 'Long-term relationship',
      photos: [],
      primary_photo_url: null,
      min_age: 24,
      max_age: 40,
      max_distance: 50,
      reputation_score: 74,
      trust_tier: 'established',
      email_verified: true,
      phone_verified: true,
      liveness_verified: true,
      is_verified_identity: true,
      age_verified: true,
      has_password: true,
      mfa_enabled: false,
      onboarding_completed: true,
      needs_tos_acceptance: false,
      is_admin: false,
      show_online_status: true,
      ...more.profile,
    },
  }
}

/** The people that a fresh backend knows. */
export const people = (): Person[] => [
  sample('ana', 101),
  sample('ben', 102, { profile: { gender: 'Male', age: 32 } }),
  sample('cleo', 103, { profile: { age: 27 } }),
  sample('mia', 104, { profile: { age: 30 } }),
  sample('nina', 105, {
    tips: [],
    profile: {
      email_verified: false,
      phone_verified: false,
      liveness_verified: false,
      is_verified_identity: false,
      age_verified: false,
      onboarding_completed: false,
      reputation_score: 10,
      trust_tier: 'new',
    },
  }),
  sample('otto', 106, { second_factor: true, profile: { gender: 'Male', age: 35, mfa_enabled: true } }),
  sample('olga', 107, { profile: { age: 38, is_admin: true } }),
]
