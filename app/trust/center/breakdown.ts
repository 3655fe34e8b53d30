/*
 * Turns the score record into what the trust center shows: cards with their rows of points, and a
 * list of ways to gain more. `categoriesOf` looks up the fields named in `rows` and adds penalties
 * to the behavior card. `isBeginner` relies on those penalty rows being negative, so it has to be
 * given cards built from the same record. `improvementsOf` works on its own, from the record and a
 * fixed table.
 */
import { asNumber, gainOf, MOST, type OwnScore, type ScorePart } from '#core/trust/own-score.ts'

export interface ScoreItem {
  label: string
  /** Points; below 0 for a penalty. */
  value: number
  /** None for a penalty. */
  max: number | null
  hint: string
}

/**
 * `field` is the key under which the backend gives the points within its category, so it must
 * match the record, while `label` and `hint` are only shown. Spotlight has no rows here and
 * therefore no card, though it does appear among the improvements.
 */
const rows: Record<
  Exclude<ScorePart, 'spotlight'>,
  [label: string, field: string, max: number, hint: string][]
> = {
  verification: [
    ['Email', 'email', 5, 'Verify your email address to earn 5 points.'],
    ['Phone', 'phone', 5, 'Verify your phone number for 5 points.'],
    ['Liveness Check', 'liveness', 10, 'Complete a quick selfie check to prove you are real.'],
    ['Government ID', 'gov_id', 15, 'Upload a passport, license, or national ID for 15 points.'],
  ],
  community: [
    ['Date Rating', 'date_rating_pts', 15, 'Go on dates and get positive reviews from your matches.'],
    [
      'Party Host Rating',
      'party_host_pts',
      10,
      'Host events in the Universe and earn ratings from attendees.',
    ],
    ['Would Meet Again', 'meet_again_pts', 5, 'Get "would meet again" responses from your dates.'],
  ],
  behavior: [
    ['Response Rate', 'response_pts', 5, 'Reply to messages you receive to build this score.'],
    ['Block History', 'block_pts', 5, 'Maintain respectful interactions. Low block count earns points.'],
    ['Report History', 'report_pts', 5, 'Keep your report count low by treating others with respect.'],
  ],
  maturity: [
    ['Account Age', 'age_pts', 7, 'Your account earns more points the longer it is active (30/90/180 days).'],
    [
      'Profile Completeness',
      'completeness_pts',
      5,
      'Add photos, a bio, and career details to fill this out.',
    ],
    [
      'Recent Activity',
      'activity_pts',
      3,
      'Use the app regularly. Active within the last 7 days earns full points.',
    ],
  ],
}
/**
 * The record gives these as positive numbers within `behavior`; `categoriesOf` turns the sign.
 */
const penalties = [
  ['No-Show Penalty', 'noshow_penalty', 'You missed scheduled dates. Show up to restore these points.'],
  ['Ghost Penalty', 'ghost_penalty', 'You cancelled dates last-minute. Plan ahead to avoid this penalty.'],
] as const

export interface ScoreCategory {
  /**
   * Taken from `rows`, so a new category there is allowed here as well.
   */
  key: keyof typeof rows
  label: string
  icon: string
  /**
   * The backend's own total, which needn't equal the sum of the items.
   */
  score: number
  max: number
  items: ScoreItem[]
}

/** Where the points come from, card by card. */
export function categoriesOf(details?: OwnScore['details']): ScoreCategory[] {
  const card = (key: ScoreCategory['key'], label: string, icon: string): ScoreCategory => {
    // Without details each row is still shown, with 0 points.
    const fields = details?.[key] ?? {}
    const items = rows[key].map(([name, field, max, hint]) => ({
      label: name,
      value: asNumber(fields[field]),
      max,
      hint,
    }))
    // A penalty gets a row only on the behavior card and only above 0. With `ghost_penalty: 3` and
    // no `noshow_penalty`, one row is added, with the value -3 and no maximum.
    const taken = penalties
      .filter(([, field]) => key === 'behavior' && asNumber(fields[field]) > 0)
      .map(([name, field, hint]) => ({ label: name, value: -asNumber(fields[field]), max: null, hint }))
    // The total is taken as given, not added up: a total of 7 stays 7 even where the rows hold 5,
    // 0, 0 and -3.
    return { key, label, icon, score: asNumber(fields.total), max: MOST[key], items: [...items, ...taken] }
  }
  // The order on the screen; the tests also pick the behavior card by its position.
  return [
    card('verification', 'Verification', 'verified_user'),
    card('community', 'Community', 'groups'),
    card('behavior', 'Behavior', 'psychology'),
    card('maturity', 'Maturity', 'trending_up'),
  ]
}

/** Who begins has the lowest tier, too, but isn't told that they are a risk unless something happened. */
export const isBeginner = (own: OwnScore | null, categories: ScoreCategory[]): boolean =>
  own?.tier === 'at_risk' &&
  own.score <= 0 &&
  !categories.some(({ key, items }) => key === 'behavior' && items.some(item => item.value < 0))

export interface Improvement {
  /**
   * May be `spotlight`, unlike the key of a card.
   */
  key: ScorePart
  label: string
  text: string
  icon: string
  /**
   * Points still to be had in this part. It depends on the person, so the table below leaves it
   * out.
   */
  gain: number
}
/**
 * The order matters where two gains are equal, because sorting keeps it.
 */
const improvements: Omit<Improvement, 'gain'>[] = [
  {
    key: 'verification',
    label: 'Complete verifications',
    text: 'Free to complete — no payment required.',
    icon: 'verified_user',
  },
  {
    key: 'community',
    label: 'Go on dates & host events',
    text: 'Get rated after dates. Host parties for host points.',
    icon: 'favorite',
  },
  {
    key: 'behavior',
    label: 'Be responsive & reliable',
    text: 'Reply to messages, show up to scheduled dates, never ghost.',
    icon: 'chat',
  },
  {
    key: 'maturity',
    label: 'Complete your profile',
    text: 'Add photos, bio, and career. Score also grows over time.',
    icon: 'person',
  },
  {
    key: 'spotlight',
    label: 'Host live sessions',
    text: 'Go live and earn points for stream time and calls.',
    icon: 'live_tv',
  },
]

/** What can still raise the score, the biggest gain first. */
export function improvementsOf(own: OwnScore | null): Improvement[] {
  // The table stays as it is, since `map` and `filter` make new arrays before `sort` works in
  // place. With 20 of 30 community points and 0 of 10 for spotlight, both gain 10, and community
  // stays first. A part that is full has a gain of 0 and drops out.
  return improvements
    .map(row => ({ ...row, gain: gainOf(own, row.key) }))
    .filter(row => row.gain > 0)
    .sort((a, b) => b.gain - a.gain)
}
