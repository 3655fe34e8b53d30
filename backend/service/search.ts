import { AGES } from '#core/discovery/filters.ts'
import type { DiscoverySearchRequest, FilterHint } from '#core/records/discovery.ts'
import type { Person, World } from '../world.ts'
import { activityOf } from './activity.ts'
import { isBlocked } from './blocks.ts'
import { milesBetween, roughPlaceOf } from './distance.ts'
import { hasDecided } from './likes.ts'
import { canFind } from './privacy.ts'

const DAY = 24 * 3600_000
const LOW_TRUST = 40

/** Some searches offer shorter names for where people come from. */
const shortNames: Record<string, string> = {
  'White/Caucasian': 'Caucasian',
  'Black/African': 'Black',
  'Hispanic/Latino': 'Hispanic',
  'South Asian': 'Asian',
}

/** Profiles name a few things otherwise than searches do. */
const alias: Record<string, string> = {
  'Plus-size': 'Plus Size',
  College: 'Other',
  Bachelor: "Bachelor's",
  Master: "Master's",
  Doctorate: 'PhD',
}

interface Rule {
  key: string
  label: string
  description: string
  /** The viewer's own setting behind this rule, if it is one. */
  setting?: 'explorer_hide_low_trust' | 'liveness_verified_only'
  lets: (person: Person) => boolean
}

/** Everything that hides people from this search. */
function rulesOf(world: World, me: Person, ask: DiscoverySearchRequest): Rule[] {
  const rules: Rule[] = []
  const rule = (key: string, label: string, description: string, lets: Rule['lets']) =>
    rules.push({ key, label, description, lets })

  const { min_age = 0, max_age = Number.POSITIVE_INFINITY, min_distance = 0, max_distance } = ask
  rule('age_range', 'Age range', 'Include more ages', ({ profile: { age } }) => {
    return age! >= min_age && age! <= max_age
  })
  if (min_distance > 0 || max_distance !== undefined)
    rule('distance', 'Distance', 'Search in a wider area', person => {
      const miles = milesTo(me, person, ask)
      return miles !== null && miles >= min_distance && miles <= (max_distance ?? Number.POSITIVE_INFINITY)
    })
  if (ask.genders?.length)
    rule('genders', 'Gender', 'Include more genders', ({ profile }) =>
      ask.genders!.includes(profile.gender ?? ''),
    )
  if (ask.liveness_verified_only)
    rule(
      'liveness_verified_only',
      'Liveness verified only',
      'Include people without a liveness check',
      ({ profile }) => !!profile.liveness_verified,
    )
  rule('more', 'Other filters', 'Choose fewer of them', person => fitsTheRest(world, person, ask))

  if (me.settings.explorer_hide_low_trust)
    rules.push({
      key: 'hide_low_trust',
      label: 'Low trust profiles are hidden',
      description: 'Show people with a low trust score, too',
      setting: 'explorer_hide_low_trust',
      lets: ({ profile }) => (profile.reputation_score ?? 0) >= LOW_TRUST,
    })
  if (me.settings.liveness_verified_only)
    rules.push({
      key: 'liveness_verified_only',
      label: 'Only verified people are shown',
      description: 'Show people without a liveness check, too',
      setting: 'liveness_verified_only',
      lets: ({ profile }) => !!profile.liveness_verified,
    })
  return rules
}

function fitsTheRest(world: World, person: Person, ask: DiscoverySearchRequest): boolean {
  const { profile } = person
  const name = ask.nickname_query?.trim().toLowerCase() ?? ''
  const among = (wanted: string[] | undefined, value?: string | null) =>
    !wanted?.length || (!!value && wanted.includes(alias[value] ?? value))
  return (
    profile.nick_name.toLowerCase().includes(name) &&
    (profile.reputation_score ?? 0) >= (ask.min_reputation ?? 0) &&
    among(ask.relationship_goals, profile.looking_for) &&
    among(ask.body_types, profile.body_type) &&
    among(ask.smokings, profile.smoking) &&
    among(ask.drinkings, profile.drinking) &&
    among(ask.religions, profile.religion) &&
    (among(ask.ethnicities, profile.ethnicity) ||
      among(ask.ethnicities, shortNames[profile.ethnicity ?? ''])) &&
    among(ask.languages, profile.language) &&
    among(ask.education_levels, profile.education_level) &&
    among(ask.has_kids, profile.has_kids) &&
    (ask.wants_kids === undefined || profile.want_kids === ask.wants_kids) &&
    wasActive(world, person, ask.activity_status)
  )
}

function wasActive(world: World, person: Person, wanted: DiscoverySearchRequest['activity_status']) {
  if (!wanted) return true
  if (!person.settings.show_online_status) return false
  const { online, last } = activityOf(world, person)
  if (wanted === 'online') return online
  return world.now() - last < (wanted === 'active_today' ? DAY : 7 * DAY)
}

/** Where the viewer searches from: the place that the search names, or the profile's. */
export const placeOfSearch = (me: Person, ask: DiscoverySearchRequest) =>
  ask.latitude !== undefined && ask.longitude !== undefined ? ask : me.profile

/**
 * How far away somebody is from there, or rather the square where they are: a search can name any place, and exact
 * distances from three of them would tell somebody's door. Demo people live in one town; whoever tries the service elsewhere finds them
 * in their own, or they would find nobody.
 */
export function milesTo(me: Person, person: Person, ask: DiscoverySearchRequest): number | null {
  const place = roughPlaceOf(person)
  const miles = place && milesBetween(placeOfSearch(me, ask), place)
  return miles !== null && miles > 100 && person.place ? Number((miles % 30).toFixed(1)) : miles
}

/** What a deck looks for: the person's settings say what its filters leave open. */
export function wishesOf(me: Person, ask: DiscoverySearchRequest): DiscoverySearchRequest {
  const { preferred_gender, min_age, max_age, max_distance } = me.settings
  const wishes = { ...ask }
  const { min_age: from = AGES.lowest, max_age: to = AGES.highest } = ask
  if (from === AGES.lowest && to === AGES.highest) Object.assign(wishes, { min_age, max_age })
  if (preferred_gender && preferred_gender !== 'Everyone')
    wishes.genders ??= preferred_gender === 'Both' ? ['Male', 'Female'] : [preferred_gender]
  const place = placeOfSearch(me, ask)
  if (place.latitude != null) wishes.max_distance ??= max_distance
  return wishes
}

export const sharedInterests = (a: Person, b: Person) =>
  (a.profile.interests ?? []).filter(name => b.profile.interests?.includes(name))

/**
 * Who is found, those with the most in common first; when nobody is, what hid them. A deck brings those whom the
 * person wishes for and hasn't decided about.
 */
export function search(world: World, me: Person, ask: DiscoverySearchRequest, isDeck = false) {
  const rules = rulesOf(world, me, isDeck ? wishesOf(me, ask) : ask)
  const others = world.people.filter(
    person =>
      person !== me &&
      !isBlocked(world, me, person) &&
      !(isDeck && hasDecided(world, me, person)) &&
      person.profile.age != null &&
      canFind(world, me, person),
  )
  const found = others.filter(person => rules.every(rule => rule.lets(person)))
  const common = new Map(found.map(person => [person, sharedInterests(me, person).length]))
  found.sort((a, b) => common.get(b)! - common.get(a)! || a.user_id - b.user_id)

  const hints = found.length ? [] : rules.map(rule => hintOf(rule, rules, others))
  return { found, hints: hints.filter(hint => hint.potential_count > 0) }
}

function hintOf(rule: Rule, rules: Rule[], others: Person[]): FilterHint {
  const rest = rules.filter(other => other !== rule)
  return {
    filter_key: rule.key,
    label: rule.label,
    description: rule.description,
    potential_count: others.filter(person => rest.every(other => other.lets(person))).length,
    action: rule.setting ? 'setting' : 'filter',
    setting_key: rule.setting,
  }
}
