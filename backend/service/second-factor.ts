import { refuse, slot } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { count, type Limit, waitFor } from './limits.ts'

/** Every code sent by mail, text message or authenticator. */
export const CODE = '123456'

const MINUTES = 10

interface Pending {
  userId: number
  until: number
  /** Unknown when the sign-in came by way of a provider. */
  fingerprint: string | undefined
}
const pendingOf = slot(() => new Map<string, Pending>())

/** Devices that somebody has signed in with: they are asked for no code. */
const trustedOf = slot(() => new Set<string>())
const markOf = ({ user_id }: Person, fingerprint: string) => `${user_id} ${fingerprint}`
export const isTrusted = (world: World, person: Person, fingerprint: string) =>
  trustedOf(world).has(markOf(person, fingerprint))
export const trust = (world: World, person: Person, fingerprint: string) =>
  void trustedOf(world).add(markOf(person, fingerprint))

/** Holds a sign-in until the code from the authenticator arrives. */
export function askForCode(world: World, person: Person, fingerprint?: string) {
  const pending_id = crypto.randomUUID()
  pendingOf(world).set(pending_id, {
    userId: person.user_id,
    until: world.now() + MINUTES * 60_000,
    fingerprint,
  })
  return { mfa_required: true, pending_id, email: person.email }
}

export function checkCode(world: World, id: string, code: string, fingerprint: string): Person {
  const pending = pendingOf(world).get(id)
  if (!pending || pending.until <= world.now()) throw refuse(400, { error: 'expired_code' })
  if (!fingerprint) throw refuse(400, { error: 'fingerprint_required' })
  if (pending.fingerprint !== undefined && pending.fingerprint !== fingerprint)
    throw refuse(403, { error: 'fingerprint_mismatch' })
  const limit: Limit = { what: `code ${pending.userId}`, most: 5, seconds: MINUTES * 60 }
  if (waitFor(world, limit)) throw refuse(429, { error: 'too_many_attempts' })
  if (code !== CODE) {
    count(world, limit)
    throw refuse(400, { error: 'invalid_code' })
  }
  pendingOf(world).delete(id)
  return world.find({ user_id: pending.userId })!
}
