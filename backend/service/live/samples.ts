/*
 * Puts the sample people's sessions on air and tells whose sound and pictures they send.
 * samplesOnAir passes each sample whose host exists in the world to onAir, which seats people
 * under the names that seatOf gives. samplesIn looks them up by the same names, so both sides
 * depend on that one format.
 */
import type { LiveSessionCreateRequest } from '#core/records/live.ts'
import { type SampleSession, sampleSessions } from '../../people/live.ts'
import type { Person, World } from '../../world.ts'
import { type Live, newLive } from './live.ts'

/** What a host gets who chooses nothing. */
export const plain = {
  video_enabled: true,
  audience_type: 'public',
  tags: [],
  gifts_enabled: true,
  mod_verified_only: false,
  mod_slow_mode: false,
  mod_filter_rude: true,
  mod_no_links: true,
  max_guests: null,
  mood: null,
  vibe_id: null,
  invited_guest_psid: null,
} satisfies Partial<LiveSessionCreateRequest>

/** The connection that a sample person would have: nobody is at its end. */
export const seatOf = ({ user_id }: Person) => `sample ${user_id}`

function onAir(world: World, host: Person, sample: SampleSession): Live {
  const { since, paused, wish, goal } = sample
  const live = newLive(world, {
    host,
    wish: { ...plain, ...wish },
    startedAt: world.now() - since * 60_000,
    isSample: true,
  })
  if (goal) live.goal = { ...goal }
  if (paused) live.pausedAt = world.now()
  // A nickname that nobody in this world has is dropped.
  const known = (names: string[] = []) => names.flatMap(nickname => world.find({ nickname }) ?? [])
  const minute = 60_000
  // The host has index 0 and joins at the start; the person at index 2 joins 120,000 ms later.
  for (const [n, person] of [host, ...known(sample.viewers)].entries())
    live.members.set(seatOf(person), { person, at: live.startedAt + n * minute })
  // Guests get no seat here, so samplesIn leaves out one who isn't among the viewers too.
  for (const guest of known(sample.guests)) live.guests.add(guest)
  // The host is a member but no viewer: with four viewers the peak is 4.
  live.sums.peak = live.members.size - 1
  return live
}

/** What is on air when somebody new comes. */
export const samplesOnAir = (world: World): Live[] =>
  sampleSessions.flatMap(sample => {
    const host = world.find({ nickname: sample.host })
    return host ? onAir(world, host, sample) : []
  })

/** The sample people whose sound and pictures others receive. */
export const samplesIn = (live: Live) =>
  live.pausedAt
    ? []
    : [live.host, ...live.guests]
        .filter(person => live.members.has(seatOf(person)))
        .map(({ profile_secure_id, profile, nickname }) => ({
          identity: profile_secure_id,
          name: profile.nick_name,
          clip: nickname,
          withVideo: live.wish.video_enabled,
        }))
