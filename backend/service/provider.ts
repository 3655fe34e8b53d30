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
  const person = world.find({ email })
  const linked = provider === 'apple' || person?.profile[`has_${provider}_linked`]
  if (person && !linked) throw refuse(409, 'email_conflict')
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
