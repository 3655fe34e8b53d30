import { userIdOf } from '#core/session/claims.ts'
import { tabKeys } from '#core/storage/session.ts'

// The sign-in page leads back to where a session ended, which may tell whom its owner was writing to. Somebody else may
// be the next to sign in.

export const noteLeftPlace = (userId: number | string) =>
  sessionStorage.setItem(tabKeys.leftPlace, `${userId} ${location.pathname}${location.search}`)

/** Whether the way back leads to where somebody else was. To be asked before the new session starts, which forgets it. */
export function isOthersPlace(address: string | null, token: string): boolean {
  const left = sessionStorage.getItem(tabKeys.leftPlace)
  return !!left?.endsWith(` ${address}`) && left !== `${userIdOf(token)} ${address}`
}
