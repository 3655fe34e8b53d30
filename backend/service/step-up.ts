import { type Ask, refuse, slot } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { isPassword } from './accounts.ts'
import { needAdmin } from './admin.ts'
import { isCodeOf } from './authenticator.ts'
import { count, type Limit, rateLimited, waitFor } from './limits.ts'

// Before administrators decide about others, they prove once more who they are: by password, then by a code.

const MINUTE = 60_000
/** For the code to follow the password. */
const BETWEEN = 5 * MINUTE
const LASTS = 30 * MINUTE

interface Proof {
  of: Person
  until: number
}
const begunOf = slot(() => new Map<string, Proof>())
const provenOf = slot(() => new Map<string, Proof>())

function give(proofs: Map<string, Proof>, of: Person, until: number) {
  const token = crypto.randomUUID()
  proofs.set(token, { of, until })
  return token
}
const holds = (world: World, proof: Proof | undefined, of: Person) =>
  proof?.of === of && proof.until > world.now()

const limitOf = ({ user_id }: Person): Limit => ({ what: `step-up ${user_id}`, most: 5, seconds: 60 })
function mayTry(world: World, person: Person) {
  const wait = waitFor(world, limitOf(person))
  if (wait) throw rateLimited(wait, 'Too many attempts.')
}

export function provePassword(world: World, person: Person, password: string): string {
  mayTry(world, person)
  if (!isPassword(person, password)) {
    count(world, limitOf(person))
    throw refuse(400, 'Invalid password')
  }
  return give(begunOf(world), person, world.now() + BETWEEN)
}

export function proveCode(world: World, person: Person, begun: string, code: string): string {
  mayTry(world, person)
  if (!holds(world, begunOf(world).get(begun), person) || !isCodeOf(world, person, code.replace(/\s/g, ''))) {
    count(world, limitOf(person))
    throw refuse(400, 'Invalid TOTP code')
  }
  begunOf(world).delete(begun)
  return give(provenOf(world), person, world.now() + LASTS)
}

/** Refuses whoever isn't an administrator with a fresh proof. */
export function needStepUp({ world, me, header }: Pick<Ask, 'world' | 'me' | 'header'>) {
  needAdmin(me)
  if (!holds(world, provenOf(world).get(header('x-mfa-session') ?? ''), me))
    throw refuse(403, 'Confirm who you are first.')
}

export function endStepUps(world: World) {
  provenOf(world).clear()
}
