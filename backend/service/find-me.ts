/*
 * Searches a world's people for those who fit a viewer's wishes and turns each into an entry for
 * the map. `findPeople` goes through everybody once: it settles a rough place, drops those who are
 * not to be shown, measures the distance to that rough place and then compares the wishes. The
 * exact position of somebody found therefore never reaches the result. Chosen statuses are kept
 * per world, and whoever has none is not found.
 */
import { formatHeight } from '#core/find-me/filters.ts'
import type { FindMeUser } from '#core/records/find-me.ts'
import { slot } from '../kit.ts'
import { CITY } from '../people/person.ts'
import { sampleStatuses } from '../people/statuses.ts'
import { SKINS } from '../portraits/colours.ts'
import { looksOf } from '../portraits/looks.ts'
import type { Person, World } from '../world.ts'
import { activityOf } from './activity.ts'
import { isBlocked } from './blocks.ts'
import { milesBetween, type Place, roughPlaceOf } from './distance.ts'
import { canFind } from './privacy.ts'

const MINUTE = 60_000
const CM_PER_INCH = 2.54
const POUNDS_PER_KG = 2.2046
/** Miles from which on the sample people move to wherever the viewer tries the service. */
const ELSEWHERE = 100
/** By the colours of the portraits, from the lightest. */
const TONES = ['Fair', 'Light', 'Medium', 'Olive', 'Tan', 'Tan', 'Dark', 'Dark', 'Dark']

const chosenOf = slot(() => new Map<Person, string[]>())
/**
 * A chosen list wins even when it is empty, since `??` gives way only where nothing was set.
 * Clearing one's statuses thus takes one off the map.
 */
export const statusesOf = (world: World, person: Person): string[] =>
  chosenOf(world).get(person) ?? (person.crowd || person.user_id < 105 ? sampleStatuses(person) : [])
export const setStatuses = (world: World, person: Person, names: string[]) =>
  void chosenOf(world).set(person, names)

/**
 * Sample people keep their offset from `CITY` but are set around a viewer who is 100 miles or more
 * away from it: one 0.05 degrees north of `CITY` then shows 0.05 degrees north of the viewer.
 * Everybody else stays put.
 */
function placeOf(viewer: Place, person: Person): Place | null {
  const place = roughPlaceOf(person)
  if (!place || !person.crowd || milesBetween(viewer, CITY)! < ELSEWHERE) return place
  const { latitude, longitude } = place
  return {
    latitude: viewer.latitude + latitude - CITY.latitude,
    longitude: viewer.longitude + longitude - CITY.longitude,
  }
}

/** Few tell their weight. */
function poundsOf({ profile: { weight, height } }: Person): number | null {
  // Without a weight, the height in centimetres less 105 stands in for kilos: 170 gives 65 kg,
  // about 143.3 pounds. With neither, the result is null.
  const kilos = weight ?? (height ? height - 105 : null)
  return kilos && kilos * POUNDS_PER_KG
}

function lastOnline(world: World, person: Person): string | null {
  if (!person.settings.show_online_status) return null
  const { online, last } = activityOf(world, person)
  // Rounded before the unit is chosen, so 59.6 minutes count as 60 and read "1 h ago"; 1439
  // minutes still read "24 h ago", 1440 "1 d ago".
  const minutes = Math.round((world.now() - last) / MINUTE)
  if (online) return 'now'
  if (minutes < 60) return `${minutes} min ago`
  return minutes < 24 * 60 ? `${Math.round(minutes / 60)} h ago` : `${Math.round(minutes / 1440)} d ago`
}

export interface Wishes {
  statuses: string[]
  skin_tones: string[]
  languages: string[]
  gender?: string
  sort?: string
  /** The ends of a range; absent for none. */
  from: (range: string) => number | undefined
  to: (range: string) => number | undefined
}

/** Everybody on the map who fits, the nearest or the youngest first. Each has shown a government ID. */
export function findPeople(world: World, me: Person, viewer: Place, wishes: Wishes): FindMeUser[] {
  // Both ends count as inside. With no end set everybody passes, but as soon as one is set,
  // somebody whose value is unknown is left out.
  const within = (range: string, value: number | null | undefined) => {
    const [from, to] = [wishes.from(range), wishes.to(range)]
    if (from === undefined && to === undefined) return true
    return value != null && value >= (from ?? 0) && value <= (to ?? Number.POSITIVE_INFINITY)
  }
  const among = (wanted: string[], value: string | null | undefined) =>
    !wanted.length || wanted.includes(value ?? '')
  const genderOf = ({ profile: { gender } }: Person) =>
    gender === 'Male' || gender === 'Female' ? gender : 'Other'

  const found = world.people.flatMap(person => {
    const { profile, settings } = person
    const place = placeOf(viewer, person)
    if (person === me || !place || !settings.show_location || !profile.is_verified_identity) return []
    if (isBlocked(world, me, person) || !canFind(world, me, person)) return []
    const statuses = statusesOf(world, person)
    const distance = milesBetween(viewer, place)!
    // `TONES` has to follow the order of `SKINS`, as the index of one is used in the other. A
    // colour that isn't found gives index -1 and so undefined, which shows as null.
    const skin = TONES[SKINS.findIndex(([base]) => base === looksOf(person.sitter).skin[0])]
    const inches = profile.height && Math.round(profile.height / CM_PER_INCH)
    const fits =
      statuses.length > 0 &&
      (!wishes.statuses.length || statuses.some(name => wishes.statuses.includes(name))) &&
      // Somebody next door is nobody's least distance.
      within('distance', Math.max(1, distance)) &&
      within('age', profile.age) &&
      within('height', inches) &&
      within('weight', poundsOf(person)) &&
      among(wishes.skin_tones, skin) &&
      among(wishes.languages, profile.language) &&
      (!wishes.gender || genderOf(person) === wishes.gender)
    if (!fits) return []
    return {
      profile_secure_id: person.profile_secure_id,
      nick_name: profile.nick_name,
      age: settings.show_age ? profile.age : null,
      gender: profile.gender,
      distance,
      lat: place.latitude,
      lng: place.longitude,
      primary_photo_url: profile.primary_photo_url,
      statuses,
      top_statuses: statuses.slice(0, 3),
      trust_tier: profile.trust_tier,
      height_display: formatHeight(inches) || null,
      skin_tone: skin ?? null,
      bio: profile.bio,
      last_online: lastOnline(world, person),
    }
  })
  // Somebody whose age is hidden counts as 0 here and comes before the others.
  return found.sort((a, b) => (wishes.sort === 'age' ? (a.age ?? 0) - (b.age ?? 0) : a.distance - b.distance))
}
