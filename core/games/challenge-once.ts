import { isUnclear } from '../errors/unclear.ts'
import type { GameInviteAcceptReply, GameInviteRequest, GameInviteRow } from '../records/games.ts'

/** Milliseconds that a request without an answer may take to show. */
const LATE = 3000

type Rows = () => Promise<GameInviteRow[] | undefined>

/** The row that shows what became of a request, once its answer is lost. */
async function lookFor(fetchRows: Rows, isIt: (row: GameInviteRow) => boolean) {
  try {
    const found = (await fetchRows())?.find(isIt)
    if (found) return found
    await new Promise(resolve => setTimeout(resolve, LATE))
    return (await fetchRows())?.find(isIt)
  } catch {
    // Nobody can tell yet.
  }
}

/**
 * Sends a challenge. An answer that gets lost doesn't say whether the challenge did, too: the list of sent ones knows,
 * so that nobody challenges twice.
 */
export async function challengeOnce<Reply>(
  { invited_profile_secure_id: to, game_name }: GameInviteRequest,
  send: () => Promise<Reply>,
  fetchSent: Rows,
): Promise<Reply | undefined> {
  try {
    return await send()
  } catch (error) {
    const isIt = (row: GameInviteRow) =>
      row.status === 'pending' &&
      (row.to_profile_secure_id || row.recipient_profile_secure_id) === to &&
      (row.game_id || row.game_name) === game_name
    if (!isUnclear(error) || !(await lookFor(fetchSent, isIt))) throw error
  }
}

/**
 * Takes a challenge up. If the answer gets lost, the list may still know the match; without one, its announcement leads
 * there.
 */
export async function takeUpOnce(
  id: string | number,
  accept: () => Promise<Partial<GameInviteAcceptReply>>,
  fetchReceived: Rows,
): Promise<Partial<GameInviteAcceptReply>> {
  try {
    return await accept()
  } catch (error) {
    const isIt = (row: GameInviteRow) => String(row.id) === String(id) && row.status === 'accepted'
    const mine = isUnclear(error) && (await lookFor(fetchReceived, isIt))
    if (!mine) throw error
    return { match_id: mine.match_id, game: mine.game_id }
  }
}
