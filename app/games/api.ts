import { LATER } from '#core/page/service.ts'
import type { GameId, GameRoom } from '#core/records/games.ts'
import { segment } from '#core/text/segment.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

const QUICK = '/api/games/findme/quick-match'
export const watchGames = (game_ids: GameId[]) =>
  api.post<{ game_ids?: GameId[] }>(`${QUICK}/watch`, { game_ids })
export const unwatchGames = () => api.post(`${QUICK}/unwatch`, {})

const ROOMS = '/api/game-rooms'
// Who opens or enters a room wants to play now.
export const createRoom = (game_name: GameId, max_players: number) =>
  api.post<GameRoom>(ROOMS, { game_name, max_players })
export const joinRoom = (room_code: string) => api.post<GameRoom>(`${ROOMS}/join`, { room_code })
export const leaveRoom = (id: GameRoom['room_id']) => api.post(`${ROOMS}/${segment(id)}/leave`, {}, LATER)
