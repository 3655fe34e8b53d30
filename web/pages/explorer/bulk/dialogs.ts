import { type BulkDialog, state } from '../state.ts'

// To be built: the two dialogs that address many. Other features call these.

export function openBulkDialog(id: BulkDialog) {
  state.bulkDialog = id
}
export function closeBulkDialog() {
  state.bulkDialog = null
}
/** Whether somebody has an invitation of this person's that they haven't answered yet. */
export const isInvited = (_profileSecureId: string): boolean => false
/** Reads anew who they are. */
export async function loadPendingInvitationReceivers() {}
