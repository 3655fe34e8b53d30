/*
 * Posts the start of watching with its game ids, and the end with an empty body.
 */
import { service } from '#core/page/service.ts'
import type { GameId } from '#core/records/games.ts'

const QUICK = '/api/games/findme/quick-match'
export const watchGames = (game_ids: GameId[]) =>
  service.post<{ game_ids?: GameId[] }>(`${QUICK}/watch`, { game_ids })
export const unwatchGames = () => service.post(`${QUICK}/unwatch`, {})
