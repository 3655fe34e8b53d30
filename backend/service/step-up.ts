/*
 * Gives administrators a temporary proof of identity in two stages. A correct password yields a
 * token for five minutes, and that token with a correct code yields a second one for thirty, which
 * later requests send in a header. Both kinds are tied to the session that asked and live in
 * separate maps, so the first can't stand in for the second. Failures in either stage count
 * towards one limit for each person.
 */
import { type Ask, refuse, slot } from '../kit.ts'
import { sessionOf } from '../sessions.ts'
import type { Person, World } from '../world.ts'
import { isPassword } from './accounts.ts'
import { needAdmin } from './admin.ts'
import { isCodeOf } from './authenticator.ts'
import { count, type Limit, rateLimited, waitFor } from './limits.ts'

// Before administrators decide about others, they prove once more who they are: by password, then by a code.

const MINUTE = 60_000
/** For the code to follow the password. */
const BETWEEN = 5 * MINUTE
/**
 * Counted from the code on; using the proof doesn't extend it.
 */
const LASTS = 30 * MINUTE

/** Ends with the session that it was given to. */
interface Proof {
  session: string
  until: number
}
const begunOf = slot(() => new Map<string, Proof>())
const provenOf = slot(() => new Map<string, Proof>())

type Asked = Pick<Ask, 'world' | 'me' | 'header'>

function give(proofs: Map<string, Proof>, ask: Asked, lasts: number) {
  const token = crypto.randomUUID()
  proofs.set(token, { session: sessionOf(ask), until: ask.world.now() + lasts })
  return token
}
/**
 * A token that isn't known fails at the session comparison, so its end is never read. At the exact
 * moment of its end, a proof no longer holds.
 */
const holds = (proof: Proof | undefined, ask: Asked) =>
  proof?.session === sessionOf(ask) && proof.until > ask.world.now()

const limitOf = ({ user_id }: Person): Limit => ({ what: `step-up ${user_id}`, most: 5, seconds: 60 })
/**
 * Only asks whether the limit is reached. Failed attempts are counted where they fail, and
 * successful ones aren't.
 */
function mayTry(world: World, person: Person) {
  const wait = waitFor(world, limitOf(person))
  if (wait) throw rateLimited(wait, 'Too many attempts.')
}

export function provePassword(ask: Asked, password: string): string {
  const { world, me } = ask
  mayTry(world, me)
  if (!isPassword(me, password)) {
    count(world, limitOf(me))
    throw refuse(400, 'Invalid password')
  }
  return give(begunOf(world), ask, BETWEEN)
}

export function proveCode(ask: Asked, begun: string, code: string): string {
  const { world, me } = ask
  mayTry(world, me)
  // An expired first token and a wrong code get the same refusal, and both count. Whitespace is
  // dropped, so "123 456" works.
  if (!holds(begunOf(world).get(begun), ask) || !isCodeOf(world, me, code.replace(/\s/g, ''))) {
    count(world, limitOf(me))
    throw refuse(400, 'Invalid TOTP code')
  }
  // Only a success uses the token up; after a wrong code it can be tried again until it ends.
  begunOf(world).delete(begun)
  return give(provenOf(world), ask, LASTS)
}

/** Refuses whoever isn't an administrator with a fresh proof. */
export function needStepUp(ask: Asked) {
  needAdmin(ask.me)
  if (!holds(provenOf(ask.world).get(ask.header('x-mfa-session') ?? ''), ask))
    throw refuse(403, 'Confirm who you are first.')
}

/**
 * Ends the finished proofs of everybody, not of one person.
 */
export function endStepUps(world: World) {
  provenOf(world).clear()
}
