import type { BlockedUser, BlockRequest } from '#core/records/blocks.ts'
import { call } from '../calls/state.ts'
import { onReconnect } from '../realtime/on-reconnect.ts'
import { shallowPersonal } from '../session/personal.ts'
import { sameSession } from '../session/same-session.ts'
import { fetchBlocked, sendBlock, sendUnblock } from './api.ts'

/**
 * Who was blocked in this run of the app, or was found to be when the connection came back, by secure id: what was read
 * from the backend before still names them.
 */
export const blocked = shallowPersonal<ReadonlySet<string>>(() => new Set())

/** Lists, cards and sheets leave out whoever this is true for. It changes with every block and its undoing. */
export const isBlocked = (profileSecureId?: string | null): boolean =>
  !!profileSecureId && blocked.value.has(profileSecureId)

/** Nobody talks on with somebody whom they have blocked. */
export async function block(request: BlockRequest): Promise<void> {
  const id = request.profile_secure_id
  const isSame = sameSession()
  await sendBlock(request)
  if (!isSame()) return
  blocked.value = new Set(blocked.value).add(id)
  // Not before it is needed: the deck asks here who was blocked, and calls are large.
  if (call.peerSecureId === id) (await import('../calls/useCall.ts')).useCall().endCall()
}

export async function unblock(profileSecureId: string): Promise<void> {
  await sendUnblock(profileSecureId)
  blocked.value = new Set([...blocked.value].filter(id => id !== profileSecureId))
}

/** Whom the person has blocked, on whichever device. Rejects when that can't be read. */
export async function readBlocked(): Promise<BlockedUser[]> {
  const isSame = sameSession()
  const known = blocked.value
  const people = await fetchBlocked()
  // Whoever was blocked here meanwhile may be missing.
  if (isSame() && known === blocked.value)
    blocked.value = new Set(people.map(({ profile_secure_id }) => profile_secure_id))
  return people
}
// The backend tells nobody of a block on another device.
onReconnect(() => readBlocked().catch(() => {}))
