import { createHmac, randomBytes } from 'node:crypto'
import { refuse, slot } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { audit } from './audit.ts'
import { CODE } from './second-factor.ts'

// The authenticator of an administrator: an app that knows a secret, and shows a new code every half minute.

const STEP = 30_000
export const LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ234567'

/** The secrets of those who have one, by the person's number. What the samples set up with, nobody knows any more. */
const secretsOf = slot(
  (world): Map<number, Uint8Array> =>
    new Map(world.people.filter(isFirst).map(({ user_id }) => [user_id, randomBytes(20)])),
)
const isFirst = ({ user_id }: Person) => user_id === 1
/** Shown, but not confirmed yet. */
const offeredOf = slot(() => new Map<number, Uint8Array>())

const base32 = (bytes: Buffer) =>
  [...bytes]
    .map(byte => byte.toString(2).padStart(8, '0'))
    .join('')
    .replace(/.{5}/g, bits => LETTERS[Number.parseInt(bits, 2)]!)

/** The code of a moment, by RFC 6238. */
export function codeAt(secret: Uint8Array, at: number): string {
  const count = Buffer.alloc(8)
  count.writeBigUInt64BE(BigInt(Math.floor(at / STEP)))
  const hash = createHmac('sha1', secret).update(count).digest()
  const number = hash.readUInt32BE(hash.at(-1)! & 15) & 0x7fffffff
  return String(number % 1e6).padStart(6, '0')
}

/** Clocks differ a little. The code that always holds is for those who try this without an authenticator. */
const isRight = (world: World, secret: Uint8Array | undefined, code: string) =>
  code === CODE || (!!secret && [-STEP, 0, STEP].some(apart => codeAt(secret, world.now() + apart) === code))

export const hasAuthenticator = (world: World, { user_id }: Person) => secretsOf(world).has(user_id)
export const isCodeOf = (world: World, { user_id }: Person, code: string) =>
  isRight(world, secretsOf(world).get(user_id), code)

/** Offers a new secret. Whoever only holds somebody's session must not put their own in the place of an old one. */
export function offerSecret(world: World, person: Person): string {
  if (hasAuthenticator(world, person)) throw refuse(409, 'Your authenticator is set up already.')
  const secret = randomBytes(20)
  offeredOf(world).set(person.user_id, secret)
  const query = new URLSearchParams({ secret: base32(secret), issuer: 'Lumora' })
  return `otpauth://totp/${encodeURIComponent(`Lumora:${person.email}`)}?${query}`
}

export function confirmSecret(world: World, person: Person, code: string) {
  const secret = offeredOf(world).get(person.user_id)
  if (!secret) throw refuse(409, 'Load this page again for a new code to scan.')
  if (!isRight(world, secret, code)) throw refuse(400, 'Invalid code. Please try again.')
  offeredOf(world).delete(person.user_id)
  secretsOf(world).set(person.user_id, secret)
  audit(world, person, 'set_up_authenticator')
}
