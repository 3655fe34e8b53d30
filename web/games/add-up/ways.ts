import { deafAtFirst } from '#core/page/deaf-at-first.ts'
import { byId } from '../kit/dom.ts'
import type { Match } from '../runtime/match.ts'
import { button } from '../runtime/versus/element.ts'
import { ways } from '../runtime/versus/result.ts'
import { goToGames } from '../runtime/versus/ways-out.ts'

let offered: 'leave' | 'all' | undefined

/** After a match, what comes next is the same as in every other game; nobody can want another one before its end. */
export function offerWays({ outcome, peer }: Match) {
  const now = outcome ? 'all' : 'leave'
  if (now === offered) return
  offered = now
  const buttons = outcome ? ways(peer, 'Sending…') : [button('Leave Game', goToGames, true)]
  const place = byId('ways')
  for (const each of buttons) each.classList.add('game-button')
  place.replaceChildren(...buttons)
  deafAtFirst(place)
}
