import { refuse } from '../kit.ts'
import { person, type Sample } from '../people/person.ts'
import type { Person, World } from '../world.ts'

/** An address as accounts are kept by it. */
export const cleanEmail = (typed: string) => typed.trim().toLowerCase()

/** Opens an account for an address that has none. */
export function openAccount(world: World, email: string, profile: Sample['profile']): Person {
  if (world.find({ email })) throw refuse(409, 'This address already has an account.')
  const base =
    email
      .split('@')[0]!
      .toLowerCase()
      .replace(/[^a-z0-9]/g, '') || 'guest'
  const nickname = world.find({ nickname: base }) ? `${base}${world.newId()}` : base
  const fresh = person({ nickname, email, user_id: world.newId(), tips: [], profile }, world.now())
  world.people.push(fresh)
  return fresh
}
