/*
 * Supplies the dates and invitations around Ana that exist before anybody signs in. Times are
 * worked out from `world.now()` at each call, so the close date stays close and the past ones stay
 * past whenever the backend starts. People appear by nickname only, and whoever takes these
 * records has to look them up.
 */
import type { DateLocation, ScheduledDate } from '#core/records/dates.ts'
import type { World } from '../world.ts'

const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE

/**
 * `satisfies` checks each entry but keeps the exact keys, so a misspelt `places.lake` fails to
 * compile. Coordinates are optional, and several places go without.
 */
const places = {
  lake: { name: 'Boathouse', address: '12 Mill Lane', lat: 40.7752, lng: -73.9689 },
  noodles: { name: 'Two Queues', address: 'Mott Street' },
  bowls: { name: 'The Almost Round Bowl', address: '48 Orchard Street', lat: 40.7178, lng: -73.9903 },
  dance: { name: 'Two Left Feet', address: 'Franklin Avenue' },
  market: { name: 'The market hall', address: 'Essex Street' },
  books: { name: 'The corner bookshop', address: 'Front Street' },
} satisfies Record<string, DateLocation>

interface Sample extends Pick<ScheduledDate, 'status' | 'cancellation_reason'> {
  scheduled_date_id: number
  /** By nickname: who had asked, and who said yes. */
  from: string
  to: string
  at: number
  /**
   * In milliseconds, like `at`, and expected to lie before both `at` and now.
   */
  made_at: number
  location: DateLocation
  direction_instructions?: string
  appearance_description?: string
  /** By whom it was rated. */
  rated?: string[]
}

/** Dates as people make them in a few weeks: one is close, others are agreed on, over, or came to nothing. */
export function sampleDates(world: World): Sample[] {
  const now = world.now()
  /** An hour of the day so many days from now. */
  const on = (days: number, hour: number) => {
    const day = new Date(now)
    // Counts calendar days in local time, so the hour stays the same when the clocks change. Days
    // outside the month roll over: `on(3, 18)` on 30 April is 3 May, 18:30.
    return new Date(day.getFullYear(), day.getMonth(), day.getDate() + days, hour, 30).getTime()
  }
  // `more` is spread last and so wins over the default `made_at`, four days before the date. A
  // date five days ahead needs its own value, or it would have been made tomorrow.
  const line = (
    scheduled_date_id: number,
    [from, to]: [string, string],
    at: number,
    location: DateLocation,
    status: Sample['status'],
    more: Partial<Sample> = {},
  ): Sample => ({ scheduled_date_id, from, to, at, made_at: at - 4 * DAY, location, status, ...more })
  return [
    line(3, ['ben', 'ana'], now + 95 * MINUTE, places.lake, 'Scheduled', {
      made_at: now - 2 * DAY,
      direction_instructions: 'Through the north gate, then left along the water',
      appearance_description: 'Green raincoat, red scarf',
    }),
    line(4, ['ana', 'finn'], on(3, 18), places.bowls, 'Scheduled', { made_at: now - DAY }),
    line(5, ['ana', 'nora'], on(-1, 17), places.market, 'Scheduled'),
    line(1, ['ana', 'theo'], on(-3, 12), places.noodles, 'Completed', { rated: ['theo'] }),
    line(6, ['emil', 'ana'], on(-16, 19), places.books, 'Cancelled', { cancellation_reason: 'NoShow' }),
    line(2, ['cleo', 'ana'], on(-60, 19), places.dance, 'Completed', { rated: ['ana', 'cleo'] }),
  ]
}

/**
 * Unlike a date, an invitation offers lists of times and places to choose from; `at` is when it
 * was sent.
 */
interface SampleInvitation {
  from: string
  to: string
  times: number[]
  locations: DateLocation[]
  message: string | null
  at: number
}
/** Two wait for Ana's answer, and she waits for one. */
export function sampleInvitations(world: World): SampleInvitation[] {
  const now = world.now()
  // Gives the full hour, not half past. `setDate` rolls over as well: five days after 30 April it
  // gets 35, which is 5 May.
  const on = (days: number, hour: number) =>
    new Date(new Date(now).setHours(hour, 0, 0, 0)).setDate(new Date(now).getDate() + days)
  return [
    {
      from: 'cleo',
      to: 'ana',
      times: [on(5, 19), on(6, 20)],
      locations: [places.dance, places.market],
      message: 'Beginners and people with two left feet. You would be in good company.',
      at: now - 2.5 * 60 * MINUTE,
    },
    {
      from: 'marcus',
      to: 'ana',
      times: [on(8, 11)],
      locations: [places.market],
      message: null,
      at: now - 1.2 * DAY,
    },
    {
      from: 'ana',
      to: 'hugo',
      times: [on(9, 18)],
      locations: [places.books],
      message: 'The cat will be there.',
      at: now - 3 * DAY,
    },
  ]
}
