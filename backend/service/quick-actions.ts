import { refuse, slot } from '../kit.ts'
import type { World } from '../world.ts'

export type QuickAction = 'decline' | 'game_decline'

interface Offer {
  action: QuickAction
  id: number
  act: () => void
}
const offersOf = slot(() => new Map<string, Offer>())

/** A token for a notification's button: it does one thing, once, for whoever holds it. */
export function offerAction(world: World, offer: Offer): string {
  const token = crypto.randomUUID()
  offersOf(world).set(token, offer)
  return token
}

export function takeAction(world: World, token: string, action: string, id: number) {
  const offer = offersOf(world).get(token)
  if (offer?.action !== action || offer.id !== id) throw refuse(404, 'This is no longer open.')
  offersOf(world).delete(token)
  offer.act()
}
