import { isUnclear } from '../errors/unclear.ts'
import { afterPlay } from '../page/playing.ts'
import type { GameInviteAcceptReply, GameInviteRequest, GameInviteRow, MatchReady } from '../records/games.ts'
import { gameKeys } from '../storage/games.ts'
import { acceptInvite, fetchReceived, fetchSent, sendInvite } from './api.ts'
import { tellAnswered } from './own-answers.ts'

/** Milliseconds that a request without an answer, or a match that was just opened, may take to show. */
const LATE = 3000

type Row = GameInviteRow
/** Asks once more after a moment: what has just happened takes one to show. */
async function soon<Found>(look: () => Promise<Found>): Promise<Found> {
  const found = await look()
  if (found) return found
  await new Promise(resolve => setTimeout(resolve, LATE))
  return look()
}
/** So many challenges are remembered. The service gives a new one no id. */
const MOST = 50
const sentHere = (): string[] => JSON.parse(localStorage.getItem(gameKeys.sentHere) ?? '[]')
const nameOf = (them?: string, game?: string) => `${game} ${them}`
const rememberSent = (name: string) =>
  localStorage.setItem(
    gameKeys.sentHere,
    JSON.stringify([...sentHere().filter(other => other !== name), name].slice(-MOST)),
  )
const gameOf = (row: Row) => row.game_id || row.game_name
const challenged = (row: Row) => row.to_profile_secure_id || row.recipient_profile_secure_id

const lookFor = (fetchRows: typeof fetchSent, isIt: (row: Row) => boolean) =>
  soon(async () => (await fetchRows().catch(() => [])).find(isIt))

/**
 * Two have one open challenge a game: what stands already isn't sent again, and whoever was challenged by the other one
 * takes that up. Returns the match then; its announcement leads there, too. Otherwise the service's own words, if any.
 */
export async function challenge(
  invite: GameInviteRequest,
): Promise<Partial<GameInviteAcceptReply> & { message?: string }> {
  const { invited_profile_secure_id: them, game_name } = invite
  const isOpen = (row: Row) => row.status === 'pending' && gameOf(row) === game_name
  const isSent = (row: Row) => isOpen(row) && challenged(row) === them
  const isTheirs = (row: Row) =>
    isOpen(row) && (row.from_profile_secure_id || row.sender_profile_secure_id) === them

  async function whatStands() {
    const [sent, received] = await Promise.all([fetchSent, fetchReceived].map(each => each().catch(() => [])))
    const [mine, theirs] = [sent!.find(isSent), received!.find(isTheirs)]
    // Of two that have crossed, the first one counts.
    return { mine, theirs: mine && theirs && mine.id < theirs.id ? undefined : theirs }
  }

  rememberSent(nameOf(them, game_name))
  const before = await whatStands()
  if (before.theirs) return takeUp(before.theirs.id)
  if (before.mine) return {}
  let reply: Awaited<ReturnType<typeof sendInvite>> | undefined
  try {
    reply = await sendInvite(invite)
  } catch (error) {
    // The answer may be all that got lost.
    if (!isUnclear(error) || !(await lookFor(fetchSent, isSent))) throw error
  }
  // They may have asked at the same moment.
  const { mine, theirs } = await whatStands()
  return mine && theirs ? takeUp(theirs.id) : (reply ?? {})
}

/** Accepts a challenge. If the answer gets lost, the list may still know the match. */
export async function takeUp(id: string | number): Promise<Partial<GameInviteAcceptReply>> {
  sessionStorage.setItem(gameKeys.takenUp, String(id))
  const isIt = (row: Row) => String(row.id) === String(id) && row.status === 'accepted'
  const match = await acceptInvite(id).catch(async error => {
    const mine = isUnclear(error) && (await lookFor(fetchReceived, isIt))
    if (!mine) throw error
    return { match_id: mine.match_id, game: mine.game_id }
  })
  tellAnswered(id)
  return match ?? {}
}

/**
 * Whether an announced match opens in this window without being asked for: a challenge that was sent from this device was
 * accepted, or one was taken up here, by somebody who may have left that screen. What a search finds opens where it was
 * begun. The person's other devices would take the match from the one on which they play: these only say that it waits.
 */
export async function opensHere({ match_id, opponent }: MatchReady): Promise<boolean> {
  const find = async (fetchRows: typeof fetchSent) =>
    (await fetchRows().catch(() => [])).find(row => String(row.match_id) === match_id)
  const place = await soon(async () => {
    const [sent, received] = await Promise.all([find(fetchSent), find(fetchReceived)])
    // Wherever that was done.
    if (received) tellAnswered(received.id)
    if (sent) return sentHere().includes(nameOf(challenged(sent), gameOf(sent))) ? 'here' : 'elsewhere'
    return received && String(received.id) === sessionStorage.getItem(gameKeys.takenUp) && 'here'
  })
  const news = `${opponent?.nick_name || 'Someone'} accepted your challenge. It waits under Games.`
  if (place === 'elsewhere') afterPlay(() => window.ToastUtils?.showOnce(news, 'info'))
  return place === 'here'
}
