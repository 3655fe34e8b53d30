import { createRoom, fetchRoom, joinRoom, leaveRoom, startRoom } from '#core/games/api.ts'

window.MultiplayerRoom = {
  create: (game, maxPlayers) => createRoom(game, maxPlayers || 8),
  join: code =>
    joinRoom(
      String(code ?? '')
        .trim()
        .toUpperCase(),
    ),
  refresh: fetchRoom,
  start: startRoom,
  leave: leaveRoom,
  link(roomId) {
    if (!window.MultiplayerLink) throw new Error('[MultiplayerRoom] MultiplayerLink not loaded')
    return new window.MultiplayerLink.MultiplayerLink(`room-${roomId}`)
  },
}
