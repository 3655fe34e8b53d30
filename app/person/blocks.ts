import { watch } from 'vue'
import { reading } from '#core/page/reading.ts'
import type { BlockedUser, BlockRequest } from '#core/records/blocks.ts'
import { call } from '../calls/state.ts'
import { shallowPersonal } from '../session/personal.ts'
import { sameSession } from '../session/same-session.ts'
import { fetchBlocked, sendBlock, sendUnblock } from './api.ts'

/** Whom the person has blocked, on whichever device. */
export const blockedPeople = reading(fetchBlocked)
// The backend tells nobody of a block on another device.
window.addEventListener('lu:reconnected', () => void blockedPeople.refresh())

/**
 * Who was blocked in this run of the app, or was found to be when the connection came back, by secure id: what was read
 * from the backend before still names them.
 */
export const blocked = shallowPersonal<ReadonlySet<string>>(() => new Set())
watch(
  blockedPeople.value,
  now => {
    if (now) blocked.value = new Set(now.map(({ profile_secure_id }) => profile_secure_id))
  },
  { flush: 'sync' },
)

/** Lists, cards and sheets leave out whoever this is true for. It changes with every block and its undoing. */
export const isBlocked = (profileSecureId?: string | null): boolean =>
  !!profileSecureId && blocked.value.has(profileSecureId)

const isIt =
  (id: string) =>
  ({ profile_secure_id }: BlockedUser) =>
    profile_secure_id === id

/** Nobody talks on with somebody whom they have blocked. */
export async function block(request: BlockRequest): Promise<void> {
  const id = request.profile_secure_id
  const isSame = sameSession()
  await blockedPeople.attempt(
    () => sendBlock(request),
    now => now.some(isIt(id)),
  )
  if (!isSame()) return
  blocked.value = new Set(blocked.value).add(id)
  // An answer on its way doesn't know of it yet.
  blockedPeople.expire()
  void blockedPeople.refresh()
  // Not before it is needed: the deck asks here who was blocked, and calls are large.
  if (call.peerSecureId === id) (await import('../calls/useCall.ts')).useCall().endCall()
}

export async function unblock(id: string): Promise<void> {
  await blockedPeople.attempt(
    () => sendUnblock(id),
    now => !now.some(isIt(id)),
  )
  blockedPeople.change(now => now.filter(one => !isIt(id)(one)))
  blocked.value = new Set([...blocked.value].filter(other => other !== id))
}

/** Reads them anew, for somebody who looks. Rejects when that can't be done. */
export async function readBlocked(): Promise<BlockedUser[]> {
  if (!(await blockedPeople.read())) throw blockedPeople.error.value
  return blockedPeople.value.value!
}
