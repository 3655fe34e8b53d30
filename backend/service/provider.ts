import { type Provider, providers } from '#core/look/provider-marks.ts'
import { refuse, slot } from '../kit.ts'
import { seal, unseal } from '../sessions.ts'
import type { Person, World } from '../world.ts'
import { openAccount } from './accounts.ts'

export const isProvider = (name: string | undefined): name is Provider => Object.hasOwn(providers, name ?? '')

/** A sign-in that has left for the provider's page. */
export interface Start {
  provider: Provider
  /** Where the browser returns to; phones come back by the app's own scheme instead. */
  origin: string
  phone: boolean
  state?: string
  code_challenge?: string
  /** Who wants to link an account of the provider, rather than sign in with one. */
  linksTo?: Person
}
const startsOf = slot(() => new Map<string, Start>())

export function keepStart(world: World, start: Start): string {
  const id = crypto.randomUUID()
  startsOf(world).set(id, start)
  return id
}
/** A start is good for one return. */
export function takeStart(world: World, id: string | undefined): Start | undefined {
  const start = startsOf(world).get(id ?? '')
  startsOf(world).delete(id ?? '')
  return start
}

/** What the provider's page hands over to say who somebody is. */
export const vouch = (provider: Provider, email: string) => seal({ provider, email })

/** The providers that can be added to an account and taken away again. */
export type Linkable = Exclude<Provider, 'apple'>

/** Whose accounts were linked here, by provider and its address. */
const linksOf = slot(() => new Map<string, Person>())

/** Who signs in with that address at the provider. */
function ownerOf(world: World, provider: Linkable, email: string): Person | undefined {
  const links = linksOf(world)
  const owner = links.get(`${provider} ${email}`)
  if (owner && !owner.isGone) return owner
  const person = world.find({ email })
  // With another of their addresses, it isn't this one any more.
  const hasOther = [...links].some(([link, each]) => each === person && link.startsWith(provider))
  return person?.profile[`has_${provider}_linked`] && !hasOther ? person : undefined
}

export function linkAccount(world: World, provider: Linkable, word: string | undefined, me: Person) {
  const said = unseal(word)
  if (said?.provider !== provider) throw refuse(401, 'provider_error')
  const email = said.email as string
  if ((ownerOf(world, provider, email) ?? me) !== me) throw refuse(409, `${provider}_already_linked`)
  unlinkAccount(world, provider, me)
  linksOf(world).set(`${provider} ${email}`, me)
  me.profile[`has_${provider}_linked`] = true
}

export function unlinkAccount(world: World, provider: Linkable, me: Person) {
  const links = linksOf(world)
  for (const [link, owner] of links) if (owner === me && link.startsWith(provider)) links.delete(link)
  me.profile[`has_${provider}_linked`] = false
}

/** The account behind a provider's word; somebody new gets one. */
export function accountFor(
  world: World,
  provider: Provider,
  word: string | undefined,
  name?: string,
): Person {
  const said = unseal(word)
  if (said?.provider !== provider) throw refuse(401, 'We could not confirm who you are.')
  const email = said.email as string
  const owner = provider === 'apple' ? undefined : ownerOf(world, provider, email)
  const person = owner ?? world.find({ email })
  if (person && !owner && provider !== 'apple') throw refuse(409, 'email_conflict')
  return (
    person ??
    openAccount(world, email, {
      ...(name ? { nick_name: name.split(' ')[0], full_name: name } : {}),
      email_verified: true,
      has_password: false,
      needs_tos_acceptance: true,
      has_google_linked: provider === 'google',
      has_facebook_linked: provider === 'facebook',
    })
  )
}
