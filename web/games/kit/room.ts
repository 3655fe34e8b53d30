import type { MatchLink } from '#core/globals/games.ts'
import type { GameRoom } from '#core/records/games.ts'

/** Runs when the host starts the room's game. Any member can send the same words: theirs start nothing. */
export function onRoomStart(
  link: MatchLink,
  room: () => GameRoom | null,
  begin: (payload: Record<string, unknown>) => void,
) {
  link.onPeerInput(({ action, user_id, payload }) => {
    if (action !== 'room_start' || !user_id || user_id !== room()?.host_user_id) return
    begin(payload && typeof payload === 'object' ? payload : {})
  })
}
