import * as own from '#core/games/own-games.ts'
import { listen } from '#core/realtime/listen.ts'
import { useSocket } from '../realtime/useSocket.ts'

listen(useSocket(), own.gameEvents)

/** The games' data, the same for every screen, and what changes it. */
export const useGames = () => own
