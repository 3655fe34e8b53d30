import { shallowRef } from 'vue'
import { fetchPendingReceivers } from '#core/discovery/api.ts'
import { direct } from '#web/http/direct.ts'
import { storedToken } from '#web/session/tokens.ts'

const pendingInvitationReceiverIds = shallowRef<ReadonlySet<string>>(new Set())

/** Whether somebody has an invitation of this person's that they haven't answered yet. */
export const isInvited = (profileSecureId: string): boolean =>
  pendingInvitationReceiverIds.value.has(profileSecureId)

/** Reads anew who they are. After a failure the last list holds: an empty one would have everybody invited again. */
export async function loadPendingInvitationReceivers() {
  if (!storedToken()) return
  try {
    pendingInvitationReceiverIds.value = new Set(await fetchPendingReceivers(direct))
  } catch {}
}
