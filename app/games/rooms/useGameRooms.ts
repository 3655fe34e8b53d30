import { ref } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import * as api from '#core/games/api.ts'
import type { GameCatalogEntry } from '#core/globals/games.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { GameId, GameRoom } from '#core/records/games.ts'
import { useGamesCatalog } from '../useGamesCatalog.ts'

/** Most people in a room. */
const MOST = 8
/** The backend has the last word on a code; one that is shorter can't be any. */
export const SHORTEST_CODE = 4

/** Rooms in which several people play one game. Every caller has a request and an error of its own. */
export function useGameRooms() {
  const { all } = useGamesCatalog()
  const busy = ref(false)
  const errorMsg = ref('')

  async function ask(request: () => Promise<GameRoom>, otherwise: string): Promise<GameRoom | null> {
    busy.value = true
    errorMsg.value = ''
    try {
      return await request()
    } catch (error) {
      // Whoever asks twice loses nothing: a lost answer counts as a failure.
      const { rawDetail, detail, message } = error as ApiErrorShape
      errorMsg.value = shortText(rawDetail ?? detail ?? message, otherwise)
      return null
    } finally {
      busy.value = false
    }
  }

  return {
    busy,
    errorMsg,
    roomCapableGames: (): GameCatalogEntry[] => all().filter(({ rooms }) => rooms === true),
    gameForApiId: (id: string): GameCatalogEntry | null => all().find(game => game.id === id) ?? null,
    createRoom: (game: GameId, maxPlayers = MOST) =>
      ask(() => api.createRoom(game, maxPlayers), 'Could not create the room'),
    async joinRoom(code: string): Promise<GameRoom | null> {
      const wanted = code.trim().toUpperCase()
      if (wanted.length >= SHORTEST_CODE) return ask(() => api.joinRoom(wanted), 'Could not join that room')
      errorMsg.value = 'Enter the 6-character room code'
      return null
    },
    leaveRoom: (id: GameRoom['room_id']) => api.leaveRoom(id).catch(() => {}),
  }
}
