import { passGate } from '../contact/gate.ts'
import { loadGiftCatalogAndWallet } from '../contact/purse.ts'
import { loadMore } from '../search/search.ts'
import { type BulkDialog, state } from '../state.ts'
import { loadInvitorAvailability } from './invitation.ts'
import { loadPendingInvitationReceivers } from './invited.ts'

/** With fewer people than that, a dialog asks for one more page of them. */
const ENOUGH = 32

export function openBulkDialog(id: BulkDialog) {
  if (!passGate(id === 'bulk-messaging' ? 'message' : 'schedule_date', id)) return
  state.bulkDialog = id
  if (id === 'bulk-schedule') {
    void loadInvitorAvailability()
    void loadPendingInvitationReceivers()
  }
  void loadGiftCatalogAndWallet()
  if (state.searchResults.length < ENOUGH) void loadMore()
}

/** What was chosen and written stays for the next time. */
export function closeBulkDialog() {
  state.bulkDialog = null
}
