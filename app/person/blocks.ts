import { watch } from 'vue'
import { whenBack } from '#core/page/when-back.ts'
import * as own from '#core/person/own-blocks.ts'
import type { BlockRequest } from '#core/records/blocks.ts'
import { call } from '../calls/state.ts'
import { hasSession } from '../session/check-auth.ts'
import { shallowPersonal } from '../session/personal.ts'
import { sameSession } from '../session/same-session.ts'

export const { blockedPeople } = own
// The backend tells nobody of a block on another device.
const refresh = () => void blockedPeople.refresh()
window.addEventListener('lu:reconnected', refresh)
whenBack(() => hasSession() && refresh())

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

/** Nobody talks on with somebody whom they have blocked. */
export async function block(request: BlockRequest): Promise<void> {
  const id = request.profile_secure_id
  const isSame = sameSession()
  await own.block(request)
  if (!isSame()) return
  blocked.value = new Set(blocked.value).add(id)
  void blockedPeople.refresh()
  // Not before it is needed: the deck asks here who was blocked, and calls are large.
  if (call.peerSecureId === id) (await import('../calls/useCall.ts')).useCall().endCall()
}

export async function unblock(id: string): Promise<void> {
  await own.unblock(id)
  blocked.value = new Set([...blocked.value].filter(other => other !== id))
}
