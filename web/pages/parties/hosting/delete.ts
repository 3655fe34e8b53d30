/*
 * Deletes a party once its host has confirmed and is signed in, leaving the request and its
 * failure text to `act`.
 */
import { deleteParty } from '#core/parties/own-parties.ts'
import type { Party } from '#core/records/parties.ts'
import { deleting } from '#ui/parties/under-way.ts'
import { closePartyModal } from '../detail/open.ts'
import { act, isSignedIn } from '../party/act.ts'
import { isSure } from '../party/is-sure.ts'
import { state } from '../state.ts'

export async function confirmDeleteParty(id: Party['party_id']) {
  const isMeant = await isSure(
    'Delete Party',
    'Are you sure you want to delete this party? This action cannot be undone.',
  )
  if (!isMeant || !isSignedIn()) return
  async function run() {
    await deleteParty(id)
    // Another party may have been opened while the request ran, and that one stays open.
    if (state.openParty === id) closePartyModal()
    window.ToastUtils?.show('Party deleted successfully', 'success')
  }
  await act(deleting, id, run, 'Error deleting party')
}
