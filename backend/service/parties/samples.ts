/*
 * Turns the written sample parties into full party records for a world, and works out who appears
 * in their drawn pictures. Building a party fixes its moment relative to the world's clock first,
 * since details, requests, check-ins and story times all follow from it. The records hold only
 * picture addresses; sceneOf later takes the party and picture number back out of such a name.
 * Nothing here is random, so the same world gives the same guests and sitters.
 */
import type { PartyCreateRequest, PartyRequestStatus } from '#core/records/parties.ts'
import { wallClock } from '#core/time/wall-clock.ts'
import { type SampleParty, sampleParties } from '../../people/parties.ts'
import type { GroupSetting } from '../../portraits/group.ts'
import type { Sitter } from '../../portraits/looks.ts'
import type { Person, World } from '../../world.ts'
import { giftNamed } from '../gifts.ts'
import type { JoinRequest, KeptParty } from './kept.ts'
import { quarterOf } from './quarters.ts'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const HALF_HOUR = 30 * MINUTE

/** Whoever comes late in the evening still finds something on tonight. */
function momentFor(begins: SampleParty['begins'], now: number): number {
  // Counts in the local time zone of the process. Date carries surplus days over, so day 31 plus 2
  // lands in the next month.
  const on = (days: number, hour: number, minute = 0) => {
    const day = new Date(now)
    return new Date(day.getFullYear(), day.getMonth(), day.getDate() + days, hour, minute).getTime()
  }
  // Between 20 and 25 minutes ago, on a five-minute mark: at 21:33 this goes back to 21:13 and
  // then down to 21:10.
  if (begins === 'on now') return Math.floor((now - 20 * MINUTE) / (5 * MINUTE)) * 5 * MINUTE
  // Half past eight, unless that is less than an hour away; then the next half hour after a full
  // hour's notice. At 19:00 the party begins at 20:30, at 21:10 it begins at 22:30.
  if (begins === 'tonight') return Math.max(on(0, 20, 30), Math.ceil((now + HOUR) / HALF_HOUR) * HALF_HOUR)
  return on(begins.days, begins.hour, begins.minute)
}

/** Some of the many, others for each party. */
function others(world: World, { party_id, host, ages: [youngest, oldest] }: SampleParty): Person[] {
  const fitting = world.people.filter(
    ({ crowd, nickname, profile: { age, is_verified_identity } }) =>
      crowd && nickname !== host && is_verified_identity && age && age >= youngest && age <= oldest,
  )
  // A fixed shuffle that differs between parties. For party 1, users 1, 2 and 3 get 992, 362 and
  // 741, so they come as 2, 3, 1; for party 2 they get 596, 975 and 345, so they come as 3, 1, 2.
  const order = ({ user_id }: Person) => (user_id * 379 + party_id * 613) % 1009
  return fitting.sort((a, b) => order(a) - order(b))
}

/** Numbers of the drawn pictures: the party's own, then its stories', then the gallery's. */
const STORIES = 10
/**
 * The ranges must not run into each other: a party has room for ten pictures and ten stories, as
 * an eleventh picture would hide the first story in placeIn. Number 12 is the third story, 21 the
 * second gallery picture.
 */
const GALLERY = 20
const pictureAt = ({ party_id }: SampleParty, n: number) => `/party-pictures/${party_id}-${n}.svg`
const placeIn = ({ pictures, stories, gallery }: SampleParty, n: number): GroupSetting | undefined =>
  pictures[n] ?? stories?.[n - STORIES]?.[2] ?? gallery?.[n - GALLERY]?.[2]

function detailsOf(sample: SampleParty, at: number): PartyCreateRequest {
  const { ages, gift } = sample
  // The same zone in which momentFor sets its hours, so a party set for 20:30 also reads 20:30 in
  // its details.
  const zone = Intl.DateTimeFormat().resolvedOptions().timeZone
  return {
    party_title: sample.party_title,
    description: sample.description,
    party_type: sample.party_type,
    party_date: wallClock(at, zone),
    party_end_date: wallClock(at + sample.hours * HOUR, zone),
    timezone: zone,
    address: sample.address,
    latitude: sample.latitude,
    longitude: sample.longitude,
    max_guests: sample.max_guests,
    age_requirement_min: ages[0],
    age_requirement_max: ages[1],
    require_verified_guests: !!sample.require_verified_guests,
    vibe_tags: sample.vibe_tags ?? [],
    music_genres: sample.music_genres ?? [],
    bring_items: sample.bring_items ?? [],
    required_gift_item_id: gift ? giftNamed(gift).id : null,
    is_invite_only: !!sample.is_invite_only,
    contact_phone: sample.contact_phone ?? null,
    contact_email: sample.contact_email ?? null,
  }
}

function requestsOf(world: World, sample: SampleParty, before: number): JoinRequest[] {
  const { guests, waiting = 0, requests = [] } = sample
  const answered: Pick<JoinRequest, 'by' | 'status' | 'message'>[] = [
    ...guests[0].map(who => [who, 'approved'] as const),
    ...requests,
  ].flatMap(([who, status, message = null]) => {
    const by = world.find({ nickname: who })
    return by ? { by, status, message } : []
  })
  // Whoever is named in the sample is left out here, so nobody has two requests for one party.
  const strangers = others(world, sample).filter(person => !answered.some(({ by }) => by === person))
  const more = (status: PartyRequestStatus, from: number, count: number) =>
    strangers.slice(from, from + count).map(by => ({ by, status, message: null }))
  // The waiting strangers start where the approved ones end, so the two groups share nobody.
  // Requests lie half an hour apart: the first came 100 hours before the given moment, the
  // eleventh 95 hours. They stay in the past as long as there are fewer than 200.
  return [...answered, ...more('approved', 0, guests[1]), ...more('waitlist', guests[1], waiting)].map(
    (request, n) => ({ ...request, request_id: world.newId(), at: before - (200 - n) * HALF_HOUR }),
  )
}

function build(world: World, sample: SampleParty, host: Person): KeptParty {
  const { party_id, pictures, stories = [], gallery = [], absent = [] } = sample
  const at = momentFor(sample.begins, world.now())
  const details = detailsOf(sample, at)
  const requests = requestsOf(world, sample, Math.min(at, world.now()))
  // Before a party begins, nobody has checked in, not even its approved guests.
  const came = requests.filter(
    ({ by, status }) => at < world.now() && status === 'approved' && !absent.includes(by.nickname),
  )
  const all = (nicknames: string[] = []) =>
    new Set(nicknames.flatMap(nickname => world.find({ nickname }) ?? []))
  // Unlike the lookup above, which skips unknown nicknames, this one relies on the person being
  // there: whoever tells a story or adds to the gallery must exist in the world.
  const named = (nickname: string) => world.find({ nickname })!
  return {
    party_id,
    host,
    details,
    at,
    neighborhood: quarterOf(details),
    media: pictures.map((_, n) => ({
      media_id: world.newId(),
      media_url: pictureAt(sample, n),
      media_type: 'image',
      is_primary: n === 0,
    })),
    requests,
    checkedIn: new Set(came.map(({ by }) => by)),
    savedBy: all(sample.saved),
    ratedBy: all(sample.ratedBy),
    broadcasts: [...(sample.broadcasts ?? [])],
    stories: stories.map(([who, minutes], n) => ({
      media_id: world.newId(),
      media_url: pictureAt(sample, STORIES + n),
      uploader_nickname: named(who).profile.nick_name,
      created_at: new Date(at + minutes * MINUTE).toISOString(),
    })),
    gallery: gallery.map(([who, caption], n) => ({
      gallery_id: world.newId(),
      media_url: pictureAt(sample, GALLERY + n),
      caption,
      is_host_photo: who === sample.host,
      uploader_id: named(who).user_id,
      uploader_nickname: named(who).profile.nick_name,
    })),
  }
}

export const samplesOf = (world: World): KeptParty[] =>
  sampleParties.flatMap(sample => {
    const host = world.find({ nickname: sample.host })
    return host ? build(world, sample, host) : []
  })

function peopleIn(world: World, sample: SampleParty, n: number): Person[] {
  const strangers = others(world, sample)
  const teller = world.find({ nickname: sample.stories?.[n - STORIES]?.[0] })
  // Stories are shown as narrow tiles: whoever tells one stands in the middle.
  if (teller) return [strangers[n]!, teller, strangers[n + 9]!]
  const known = [sample.host, ...sample.guests[0]].flatMap(nickname => world.find({ nickname }) ?? [])
  const people = [...known, ...strangers.slice(0, 12)]
  const first = (n * 2) % people.length
  // The list is joined to itself so that a group near its end continues at the start. Party 3
  // shows people 2 and 3 in picture 1, and people 4 to 6 in picture 2, counted from 0.
  return [...people.slice(first), ...people].slice(0, 2 + ((sample.party_id + n) % 2))
}

/** Who stands where in a drawn picture, by its name. */
export function sceneOf(world: World, name: string): [Sitter[], GroupSetting, seed: number] | undefined {
  const [, id, n] = (name.match(/^(\d+)-(\d+)\.svg$/) ?? []).map(Number)
  const sample = sampleParties.find(({ party_id }) => party_id === id)
  const place = sample && placeIn(sample, n!)
  if (!place) return
  // The seed depends on the name alone: picture 12 of party 3 gets 105 each time.
  return [peopleIn(world, sample, n!).map(({ sitter }) => sitter), place, sample.party_id * 31 + n!]
}
