/*
 * Fills a new lobby and the run's player list together: the host comes first, then either one
 * remote opponent or the wanted number of bots, never both.
 */
import type { GameController, GameLobby } from '#core/globals/games.ts'
import { botDecide } from './bot.ts'
import { type Player, spawnPlayer } from './chicken.ts'
import { TILE } from './road.ts'
import type { Run } from './run.ts'

const BOT_PAUSE_MS = 280
/** How far from the middle of their tile the first two stand. */
const ASIDE = 0.35 * TILE
const [WHITE, BLUE] = ['#ffffff', '#3b82f6']

/** Who takes part: the player at this screen first. */
export function lineUp(run: Run, versus: { isRight: boolean } | undefined, bots: number) {
  const { Lobby, KeyboardController } = window.MultiplayerCore!
  const lobby: GameLobby = new Lobby()
  const keys: GameController = new KeyboardController()
  const own = lobby.addHost('HOST', keys)
  // The two screens of a match mirror each other: with isRight the own chicken is blue at +29.4
  // and the peer white at −29.4.
  own.color = versus?.isRight ? BLUE : WHITE
  const side = versus?.isRight ? ASIDE : -ASIDE
  const players: Player[] = [spawnPlayer(own, side)]
  if (versus) {
    const peer = lobby.addRemote('peer', 'OPPONENT')
    peer.color = versus.isRight ? WHITE : BLUE
    players.push(spawnPlayer(peer, -side))
  }
  for (let n = 1; !versus && n <= bots; n++) {
    // The bot is looked up when it decides, since it joins the list after addBot returns. The host
    // holds index 0, so bot n sits at n.
    const bot = lobby.addBot(() => botDecide(players[n]!, run.road), { cooldownMs: BOT_PAUSE_MS })
    players.push(spawnPlayer(bot, 2 * n * ASIDE))
  }
  run.players = players
  return lobby
}
