import type { GameLobby } from '#core/globals/games.ts'
import { BOT_SKILL } from './tables.ts'

/** Who takes part: the player at this screen first, then the opponent or so many bots. */
export function lineUp(versus: boolean, bots: number): GameLobby {
  const { Lobby, Controller } = window.MultiplayerCore!
  const lobby = new Lobby()
  lobby.addHost('YOU', new Controller())
  if (versus) lobby.addRemote('peer', 'OPPONENT')
  else
    for (const { name, rate } of BOT_SKILL.slice(0, bots)) lobby.addBot(() => null, { name }).state = { rate }
  return lobby
}

/** The best first; equal ones keep their order, so that the player wins a tie. */
export const ranked = <P extends { score: number }>(players: readonly P[]): P[] =>
  players.toSorted((a, b) => b.score - a.score)
