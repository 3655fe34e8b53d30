import type { GameRoom } from '../records/games.ts'
import { gameKeys } from '../storage/games.ts'

// A room stays with its person until they leave it, or it plays: whoever reloads the page, or closes the sheet to send
// the code, still has it.

export const keepRoom = (room: GameRoom) => localStorage.setItem(gameKeys.room, JSON.stringify(room))
export const forgetRoom = () => localStorage.removeItem(gameKeys.room)

export function keptRoom(): GameRoom | undefined {
  try {
    return JSON.parse(localStorage.getItem(gameKeys.room)!) ?? undefined
  } catch {
    return undefined
  }
}
