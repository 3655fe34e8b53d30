/*
 * Writes the local player's score, lives and best score, the level and the current treat into page
 * elements that are looked up once, when the module loads.
 */
import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { type Game, localPlayer } from './game.ts'
import { treatPicture } from './treat-pictures.ts'
import { TREATS } from './treats.ts'

const score = byId('hudScore')
const best = byId('hudHi')
const levelLabel = byId('hudLevelLabel')
const treat = byId('hudTreat')
const lives = byId('hudLives')
let shownTreat = -1

/** `stored` is the best score of earlier runs; the running one passes it at once. */
export function updateHud(game: Game, stored: number) {
  const player = localPlayer(game)
  setText(score, player.score)
  setText(best, Math.max(stored, player.score))
  setText(levelLabel, game.duel ? 'VS' : `Level ${game.level}`)
  setText(lives, '●'.repeat(Math.max(0, player.lives)))
  // The texts are set on every call, the treat's nodes only when its index changes. No list has an
  // index of -1, so the first call with a real treat draws it.
  if (game.treatIdx === shownTreat) return
  shownTreat = game.treatIdx
  const { name, emoji } = TREATS[game.treatIdx]!
  treat.replaceChildren(treatPicture(name), element('span', 'unseen', emoji))
}
