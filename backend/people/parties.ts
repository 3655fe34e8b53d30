/*
 * Builds a fixed set of sample parties whose times hang on the world's clock, so the list stays
 * current whatever day the world is at. Each call makes new objects, with the start times worked
 * out afresh by the helper `on`. Guests are given by nickname, so these must match the nicknames
 * of the sample people.
 */
import type { SettingName } from '../portraits/settings.ts'
import type { World } from '../world.ts'

interface SampleParty {
  party_id: number
  party_title: string
  /** Milliseconds since the epoch. */
  at: number
  address: string
  latitude: number
  longitude: number
  /**
   * Independent of `guests`, which names just a few of them: party 1 counts 52 and names three.
   */
  attendee_count: number
  is_exclusive?: boolean
  /** By nickname: who knows where it is, and who is in the picture. */
  guests: string[]
  setting: SettingName
}

/** Parties of the coming days, and one that is over. */
export function sampleParties(world: World): SampleParty[] {
  // Counts in calendar days and local time. `Date` carries a day beyond the month's end over, so
  // `on(3, 19)` on 30 January gives 2 February, 19:00, and a negative count goes back. Adding
  // 24-hour steps instead would shift the hour when the clocks change.
  const on = (days: number, hour: number, minute = 0) => {
    const day = new Date(world.now())
    return new Date(day.getFullYear(), day.getMonth(), day.getDate() + days, hour, minute).getTime()
  }
  return [
    {
      party_id: 1,
      party_title: 'Lights in the Yard',
      at: on(0, 23, 30),
      address: 'Old Foundry Yard',
      latitude: 40.7151,
      longitude: -74.0012,
      attendee_count: 52,
      guests: ['ana', 'cleo', 'otto'],
      setting: 'lights',
    },
    {
      party_id: 2,
      party_title: 'Read Me a Page',
      at: on(1, 18, 30),
      address: 'Harbour Library',
      latitude: 40.7065,
      longitude: -74.0091,
      attendee_count: 18,
      guests: ['mia', 'ana'],
      setting: 'books',
    },
    {
      party_id: 3,
      party_title: 'Rooftop Potluck',
      at: on(3, 19),
      address: '40 Quay Street',
      latitude: 40.7244,
      longitude: -73.9968,
      attendee_count: 24,
      is_exclusive: true,
      guests: ['ben', 'ana', 'cleo'],
      setting: 'dusk',
    },
    {
      party_id: 4,
      party_title: 'Salsa on Pier Four',
      at: on(5, 20),
      address: 'Pier Four',
      latitude: 40.7301,
      longitude: -74.0142,
      attendee_count: 64,
      guests: ['cleo', 'otto'],
      setting: 'sea',
    },
    {
      party_id: 5,
      party_title: 'Soup for Everybody',
      at: on(-2, 18),
      address: '9 Cherry Street',
      latitude: 40.7114,
      longitude: -74.0023,
      attendee_count: 31,
      guests: ['ana', 'mia'],
      setting: 'kitchen',
    },
  ]
}
