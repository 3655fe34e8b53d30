/*
 * Keeps the weekly hours in which people are free, and proposes evenings that suit two of them. A
 * plan is checked before it is stored, as the later comparison relies on its form. No entry means
 * free at all times, while a stored empty list means never free.
 */
import type { AvailabilitySlot, MutualAvailability, WeeklyAvailability } from '#core/records/dates.ts'
import { refuse, slot } from '../kit.ts'
import type { Person, World } from '../world.ts'

const HOUR = 3_600_000

/** Whoever has said nothing is free at all times. */
const weeksOf = slot(() => new Map<Person, AvailabilitySlot[]>())

export const weekOf = (world: World, person: Person): WeeklyAvailability =>
  weeksOf(world).get(person) ?? [{ flexible: true }]

/**
 * Two digits for the hour matter: the times are compared as text, where 9:00 would come after
 * 18:00.
 */
const TIME = /^([01]\d|2[0-3]):[0-5]\d$/
const isSlot = (one: unknown): one is AvailabilitySlot => {
  // Object() turns null into an empty object, so that a bad entry is refused instead of failing
  // here.
  const { week_day, slot_start, slot_end } = Object(one)
  return (
    [0, 1, 2, 3, 4, 5, 6].includes(week_day) &&
    TIME.test(slot_start) &&
    TIME.test(slot_end) &&
    slot_start < slot_end
  )
}
export function planWeek(world: World, person: Person, flexible: boolean, slots: unknown[]) {
  if (flexible) weeksOf(world).delete(person)
  else if (slots.every(isSlot)) weeksOf(world).set(person, slots)
  else throw refuse(422, 'Each slot needs a day, a start and a later end.')
}

function isFree(world: World, person: Person, time: Date) {
  const clock = time.toTimeString().slice(0, 5)
  // The end is exclusive: a slot from 18:00 to 19:00 admits 18:00, but not 19:00.
  return (
    weeksOf(world)
      .get(person)
      ?.some(
        ({ week_day, slot_start, slot_end }) =>
          week_day === time.getDay() && slot_start <= clock && clock < slot_end,
      ) ?? true
  )
}

/** Evenings that suit two people; which ones depends on the people, so that not all pairs get the same. */
export function mutualTimes(world: World, me: Person, other: Person): MutualAvailability['slots'] {
  const seed = me.user_id + other.user_id
  // Everybody lives in this machine's time zone.
  const midnight = new Date(world.now()).setHours(0, 0, 0, 0)
  // Numbers 1 and 4 give the seed 5 and a shift of 2, so the proposals are 4, 6 and 8 days ahead
  // at 18, 19 and 20 o'clock.
  return [1, 2, 3]
    .map(n => new Date(midnight + ((seed % 3) + 2 * n) * 24 * HOUR + (17 + n) * HOUR))
    .filter(time => isFree(world, me, time) && isFree(world, other, time))
    .map(time => {
      const label = time.toLocaleString('en-US', {
        weekday: 'short',
        month: 'short',
        day: 'numeric',
        hour: 'numeric',
      })
      return { datetime: time.toISOString(), label }
    })
}
