import type { GameRoom } from '#core/records/games.ts'
import { apiBase } from '../http/api-base.ts'
import { fetchWithin } from '../http/fetch-within.ts'

const http = () => {
  if (!window.ApiUtils) throw new Error('[MultiplayerRoom] ApiUtils not loaded')
  return window.ApiUtils
}
const at = (roomId: GameRoom['room_id'], action = '') =>
  `/api/game-rooms/${encodeURIComponent(roomId)}${action && `/${action}`}`

/** A join or a start that waited for the network would throw people into a match minutes later. */
const NOW = { now: true }

export const createRoom = async (game_name: string, max_players: number) =>
  http().post<GameRoom>('/api/game-rooms', { game_name, max_players }, NOW)
export const joinRoom = async (room_code: string) =>
  http().post<GameRoom>('/api/game-rooms/join', { room_code }, NOW)
export const fetchRoom = async (id: GameRoom['room_id']) => http().get<GameRoom>(at(id))
export const startRoom = async (id: GameRoom['room_id']) => http().post<GameRoom>(at(id, 'start'), {}, NOW)
export const leaveRoom = async (id: GameRoom['room_id']) => http().post(at(id, 'leave'), {})

/** The player's own profile. Pages of games have no profile cache. */
export const fetchOwnProfile = (token: string, limit: number) =>
  fetchWithin(limit, `${apiBase('keep')}/api/profile/me`, { headers: { Authorization: `Bearer ${token}` } })
