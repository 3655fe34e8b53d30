import { refuse, slot } from '../kit.ts'
import { person, type Sample } from '../people/person.ts'
import { endSessionsOf } from '../sessions.ts'
import type { Person, World } from '../world.ts'

/** An address as accounts are kept by it. */
export const cleanEmail = (typed: string) => typed.trim().toLowerCase()

/** Who has joined since this backend began. */
export const newcomersOf = slot(() => new Set<Person>())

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
  newcomersOf(world).add(fresh)
  return fresh
}

/** Accounts that were made through a provider have no password until somebody sets one. */
export const isPassword = ({ password, profile }: Person, given: string) =>
  profile.has_password !== false && password === given

export function setPassword(person: Person, password: string) {
  person.password = password
  person.profile.has_password = true
}

export function changeEmail(person: Person, email: string) {
  person.email = email
  Object.assign(person.profile, { email, email_verified: true })
}

/** Takes somebody out of the service, with what they said of themselves. Their address may be used again. */
export function closeAccount(world: World, person: Person) {
  endSessionsOf(world, person)
  const blank = {
    nick_name: 'Somebody',
    email: '',
    phone: null,
    bio: null,
    photos: [],
    primary_photo_url: null,
  }
  Object.assign(person, { isGone: true, nickname: '', email: '', profile_secure_id: '', password: '' })
  Object.assign(person.profile, blank)
}
