import { shallowRef } from 'vue'
import { pendingReceivers } from '#core/discovery/bulk-dates.ts'
import { storedToken } from '#web/session/tokens.ts'
import { fetchPendingReceivers } from './api.ts'

const pendingInvitationReceiverIds = shallowRef<ReadonlySet<string>>(new Set())

/** Whether somebody has an invitation of this person's that they haven't answered yet. */
export const isInvited = (profileSecureId: string): boolean =>
  pendingInvitationReceiverIds.value.has(profileSecureId)

/** Reads anew who they are. After a failure the last list holds: an empty one would have everybody invited again. */
export async function loadPendingInvitationReceivers() {
  if (!storedToken()) return
  try {
    const reply = await fetchPendingReceivers()
    if (reply.ok) pendingInvitationReceiverIds.value = new Set(pendingReceivers(await reply.json()))
  } catch {}
}
