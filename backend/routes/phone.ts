import { type Ask, refuse, routes, slot } from '../kit.ts'
import { count, type Limit, rateLimited, waitFor } from '../service/limits.ts'
import { CODE } from '../service/second-factor.ts'
import { award } from '../service/trust.ts'

const VALID_MS = 120_000
/** Until when the code that was sent to a number is good. */
const codesOf = slot(() => new Map<string, number>())

/** Dialling codes by the country codes that the clients use. */
const DIAL: Record<string, string> = { US: '1', CA: '1', UK: '44', AU: '61', DE: '49', FR: '33', VN: '84' }

/** Some forms name the country, others take both parts as people write them: "+1", "(555) 123-4567". */
const numberFrom = (country: string, phone: string) => {
  const dial = DIAL[country.trim().toUpperCase()] ?? /^\s*\+?(\d{1,4})\s*$/.exec(country)?.[1]
  if (!dial) throw refuse(400, 'This country code looks wrong.')
  const digits = phone.replace(/\D/g, '')
  if (digits.length < 6) throw refuse(400, 'This number looks too short.')
  return `+${dial}-${digits}`
}

/** Sends a code to a number, at most one a minute. */
export function sendPhoneCode({
  world,
  body,
}: Pick<Ask<{ country: 'text'; phone: 'text' }>, 'world' | 'body'>) {
  const number = numberFrom(body.country, body.phone)
  const limit: Limit = { what: `phone code ${number}`, most: 1, seconds: 60 }
  const wait = waitFor(world, limit)
  if (wait) throw rateLimited(wait, 'We have just sent you a code.')
  count(world, limit)
  codesOf(world).set(number, world.now() + VALID_MS)
}

export default routes(on => {
  on.post('/api/auth/send-phone-otp', { country: 'text', phone: 'text' }, sendPhoneCode)

  on.post(
    '/api/auth/verify-phone-otp',
    { country: 'text', phone: 'text', code: 'text' },
    ({ world, me, body }) => {
      const number = numberFrom(body.country, body.phone)
      if (body.code !== CODE || (codesOf(world).get(number) ?? 0) <= world.now())
        throw refuse(400, 'This code is wrong or too old.')
      codesOf(world).delete(number)
      const first = !me.profile.phone_verified
      Object.assign(me.profile, { phone: number, phone_verified: true })
      if (first) award(world, me, 5, 'phone_verified')
    },
  )
})
