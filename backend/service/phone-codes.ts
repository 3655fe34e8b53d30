import { refuse, slot } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { count, type Limit, rateLimited, waitFor } from './limits.ts'
import { CODE } from './second-factor.ts'
import { award } from './trust.ts'

const VALID_MS = 120_000
/** Until when the code that was sent to a number is good. */
const codesOf = slot(() => new Map<string, number>())

/** Dialling codes by the country codes that the clients use. */
const DIAL: Record<string, string> = { US: '1', CA: '1', UK: '44', AU: '61', DE: '49', FR: '33', VN: '84' }

interface Given {
  country: string
  phone: string
}

/** Some forms name the country, others take both parts as people write them: "+1", "(555) 123-4567". */
const numberFrom = ({ country, phone }: Given) => {
  const dial = DIAL[country.trim().toUpperCase()] ?? /^\s*\+?(\d{1,4})\s*$/.exec(country)?.[1]
  if (!dial) throw refuse(400, 'This country code looks wrong.')
  const digits = phone.replace(/\D/g, '')
  if (digits.length < 6) throw refuse(400, 'This number looks too short.')
  return `+${dial}-${digits}`
}

/** Sends a code to a number, at most one a minute. */
export function sendPhoneCode(world: World, given: Given) {
  const number = numberFrom(given)
  const limit: Limit = { what: `phone code ${number}`, most: 1, seconds: 60 }
  const wait = waitFor(world, limit)
  if (wait) throw rateLimited(wait, 'We have just sent you a code.')
  count(world, limit)
  codesOf(world).set(number, world.now() + VALID_MS)
}

/** The number that a code was sent to. The code is used up by that. */
export function takePhoneCode(world: World, given: Given & { code: string }): string {
  const number = numberFrom(given)
  if (given.code !== CODE || (codesOf(world).get(number) ?? 0) <= world.now())
    throw refuse(400, 'This code is wrong or too old.')
  codesOf(world).delete(number)
  return number
}

export function bindPhone(world: World, person: Person, phone: string) {
  const first = !person.profile.phone_verified
  Object.assign(person.profile, { phone, phone_verified: true })
  if (first) award(world, person, 5, 'phone_verified')
}
