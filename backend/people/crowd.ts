/*
 * Turns lists of names into full sample people while the module loads. The names are flattened
 * into one list, and the position there gives each person an id. `sample` makes one picker from
 * that id and takes its choices from it, with age, interests and score drawn first because later
 * fields are derived from them. The picks carry no key of their own, so adding or moving one can
 * change what the same person gets from the later ones.
 */
import type { OwnProfile } from '#core/records/profile.ts'
import type { CallPolicy } from '#core/records/settings.ts'
import { type Pick, picker } from '../portraits/looks.ts'
import { ownClip } from '../service/visuals.ts'
import type { Sample } from './person.ts'
import { hopes, jobs, names, places, said } from './words.ts'

/**
 * The first name gets 1001, the next 1002, and so on. A name inserted in the middle moves the id
 * of everybody behind it, and with the id all that is picked for them.
 */
const FIRST_ID = 1001

/**
 * Repeated entries add weight: two of the four for 'Black/African' are 'Christian'. Groups without
 * a row here get the general list in `sample`.
 */
const RELIGIONS: Record<string, string[]> = {
  'Black/African': ['Christian', 'Christian', 'Muslim', 'Non-religious'],
  Asian: ['Buddhist', 'Non-religious', 'Christian'],
  'Middle Eastern': ['Muslim', 'Muslim', 'Christian', 'Jewish', 'Non-religious'],
  'South Asian': ['Hindu', 'Hindu', 'Muslim', 'Non-religious'],
}
const LANGUAGES: Record<string, string[]> = {
  Asian: ['Chinese', 'Vietnamese', 'Korean', 'Japanese'],
  'Hispanic/Latino': ['Spanish', 'Spanish', 'Portuguese'],
  'Middle Eastern': ['Arabic'],
  'South Asian': ['Hindi'],
}

function sample(name: string, ethnicity: string, gender: OwnProfile['gender'], id: number): Sample {
  const pick = picker(id)
  // Most are between 24 and 45, some up to 70.
  const age = pick.chance(0.8) ? pick.number(23, 45) : pick.number(46, 70)
  const interests = pick.order(Object.keys(said)).slice(0, pick.number(3, 7))
  const [place, latitude, longitude] = pick.of(places)
  // Also decides the checks further down, whose limits rise from 40 over 50 to 64. A score of 58
  // has phone and liveness verified but not the identity, and nobody has a later check without the
  // earlier ones.
  const score = pick.chance(0.85) ? pick.number(42, 97) : pick.number(20, 41)
  // NFD splits an accented letter into the letter and its mark, and the filter then drops the
  // mark: "José" becomes "jose". A letter that does not split, such as "ø", is lost altogether.
  const nickname = name
    .normalize('NFD')
    .replace(/[^a-z]/gi, '')
    .toLowerCase()
  const kids = age > 34 && pick.chance(0.4)
  return {
    nickname,
    user_id: id,
    crowd: true,
    days: pick.number(4, 900),
    photos: pick.number(2, 6),
    place,
    settings: {
      preferred_gender: pick.of(['Male', 'Female', 'Everyone', 'Everyone', null]),
      min_age: Math.max(18, age - pick.number(4, 10)),
      max_age: age + pick.number(4, 12),
      message_privacy: pick.chance(0.8) ? 'everyone' : 'matches_only',
      explorer_call_policy: pick.of<CallPolicy>([
        'everyone',
        'matches_only',
        'matches_only',
        'gift_required',
      ]),
      call_gift_min_cents: pick.of([500, 1000, 2500]),
    },
    profile: {
      nick_name: name,
      age,
      gender,
      ethnicity,
      bio: `${pick.of(said[pick.of(interests)]!)} ${pick.of(hopes)}`,
      looking_for: pick.of(['Serious', 'Serious', 'Casual', 'Marriage', 'Friendship', 'Networking']),
      career: pick.of(jobs),
      interests,
      height: pick.number(155, 180) + (gender === 'Male' ? 12 : 0),
      body_type: pick.of(['Slim', 'Athletic', 'Average', 'Average', 'Curvy', 'Muscular', 'Plus-size']),
      relationship_status: kids ? pick.of(['Divorced', 'Single', 'Widowed']) : 'Single',
      has_kids: kids ? 'Yes' : 'No',
      want_kids: pick.of([true, false, null]),
      education_level: pick.of(['High School', 'College', 'Bachelor', 'Bachelor', 'Master', 'Doctorate']),
      smoking: pick.of(['Never', 'Never', 'Never', 'Occasionally', 'Regularly']),
      drinking: pick.of(['Never', 'Socially', 'Socially', 'Occasionally']),
      religion: pick.of(RELIGIONS[ethnicity] ?? ['Christian', 'Jewish', 'Non-religious', 'Non-religious']),
      language: pick.chance(0.3)
        ? pick.of(LANGUAGES[ethnicity] ?? ['French', 'German', 'English'])
        : 'English',
      latitude: around(latitude, pick),
      longitude: around(longitude, pick),
      reputation_score: score,
      email_verified: true,
      phone_verified: score > 40,
      liveness_verified: score > 50,
      is_verified_identity: score > 64,
      age_verified: true,
      onboarding_completed: true,
      ...ownClip(id, nickname),
    },
  }
}

/**
 * Moves a person by up to 0.012 degrees, about 1.3 km from north to south, so that people of one
 * place do not share a single point. It has to stand above `crowd`, which calls it through
 * `sample` during loading.
 */
const around = (degrees: number, pick: Pick) => Number((degrees + pick.between(-0.012, 0.012)).toFixed(4))

/** Some two hundred people who fill searches and rankings; the same at every start. */
export const crowd: Sample[] = Object.entries(names)
  .flatMap(([ethnicity, [hers, his]]) => [
    ...hers.map(name => ({ name, ethnicity, gender: ethnicity === 'Mixed' ? null : ('Female' as const) })),
    ...his.map(name => ({ name, ethnicity, gender: 'Male' as const })),
  ])
  .map(({ name, ethnicity, gender }, i) =>
    sample(name, ethnicity, gender ?? (['Female', 'Non-binary', 'Other'] as const)[i % 3]!, FIRST_ID + i),
  )
