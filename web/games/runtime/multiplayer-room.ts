/*
 * Puts the room calls on window, each behind a check that ApiUtils is there.
 */
import { createRoom, fetchRoom, joinRoom, leaveRoom, startRoom } from '#core/games/api.ts'

function rooms() {
  // The methods that call this are async, so their callers see this as a rejected promise.
  if (!window.ApiUtils) throw new Error('[MultiplayerRoom] ApiUtils not loaded')
  return { createRoom, fetchRoom, joinRoom, leaveRoom, startRoom }
}

window.MultiplayerRoom = {
  // A count of 0 also becomes 8.
  create: async (game, maxPlayers) => rooms().createRoom(game, maxPlayers || 8),
  // " ab12 " is sent as "AB12".
  join: async code =>
    rooms().joinRoom(
      String(code ?? '')
        .trim()
        .toUpperCase(),
    ),
  refresh: async id => rooms().fetchRoom(id),
  start: async id => rooms().startRoom(id),
  leave: async id => rooms().leaveRoom(id),
  link(roomId) {
    if (!window.MultiplayerLink) throw new Error('[MultiplayerRoom] MultiplayerLink not loaded')
    return new window.MultiplayerLink.MultiplayerLink(`room-${roomId}`)
  },
}
