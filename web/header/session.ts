import { sessionKeys } from '#core/storage/session.ts'
import { samePerson, storedToken } from '#web/session/tokens.ts'
import { byId } from './elements.ts'

/** Decided by what is stored, without asking the backend. */
export const isSignedIn = (): boolean =>
  window.AuthUtils?.isAuthenticated?.() ?? !!localStorage.getItem(sessionKeys.accessToken)

/** Whether the person whom the token names is still the one who is signed in. */
export const isStill = (token: string | null): boolean => !!storedToken() && samePerson(token, storedToken())

/** Whose header each markup is: the token of the person whom it was set up for. */
const owners = new WeakMap<Element, string | null>()

/** Shows the header of a visitor or of somebody who is signed in. */
export function showVariant() {
  const root = byId('app-header')
  if (!root) return
  const isMember = isSignedIn()
  root.classList.toggle('header-guest-mode', !isMember)
  byId('mobile-menu-auth-section')?.classList.toggle('hidden', !isMember)
  if (!isMember) owners.delete(root)
}

/** True when the header in the page has yet to be set up for the person who is signed in. */
export function takeOver(): boolean {
  const root = byId('app-header')
  if (!isSignedIn() || !root) return isSignedIn()
  const owner = owners.get(root)
  if (owner && isStill(owner)) return false
  owners.set(root, storedToken())
  return true
}
