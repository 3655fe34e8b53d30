import type { GameRoom } from '#core/records/games.ts'

const http = () => {
  if (!window.ApiUtils) throw new Error('[MultiplayerRoom] ApiUtils not loaded')
  return window.ApiUtils
}
const at = (roomId: GameRoom['room_id'], action = '') =>
  `/api/game-rooms/${encodeURIComponent(roomId)}${action && `/${action}`}`

window.MultiplayerRoom = {
  create: async (game, maxPlayers) =>
    http().post<GameRoom>('/api/game-rooms', { game_name: game, max_players: maxPlayers || 8 }),
  join: async code =>
    http().post<GameRoom>('/api/game-rooms/join', {
      room_code: String(code ?? '')
        .trim()
        .toUpperCase(),
    }),
  refresh: async roomId => http().get<GameRoom>(at(roomId)),
  start: async roomId => http().post<GameRoom>(at(roomId, 'start'), {}),
  leave: async roomId => http().post(at(roomId, 'leave'), {}),
  link(roomId) {
    if (!window.MultiplayerLink) throw new Error('[MultiplayerRoom] MultiplayerLink not loaded')
    return new window.MultiplayerLink.MultiplayerLink(`room-${roomId}`)
  },
}
