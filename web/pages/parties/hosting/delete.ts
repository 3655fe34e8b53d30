import { isUnclear } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { Party } from '#core/records/parties.ts'
import { storedToken } from '#web/session/tokens.ts'
import { closePartyModal } from '../detail/open.ts'
import { fetchParty } from '../party/api.ts'
import { once } from '../party/attempt.ts'
import { isSure } from '../party/is-sure.ts'
import { state } from '../state.ts'
import { deleteParty } from './api.ts'

type PartyId = Party['party_id']

const isGone = (error: unknown) => (error as ApiErrorShape).status === 404

/** It is gone when nobody finds it any more, whatever became of the answer. */
async function remove(id: PartyId) {
  try {
    await deleteParty(id)
  } catch (failure) {
    if (isGone(failure)) return
    const isThere =
      !isUnclear(failure) ||
      (await fetchParty(id).then(
        () => true,
        error => !isGone(error),
      ))
    if (isThere) throw failure
  }
}

/** Takes a party out of every list of the page. */
function forget(id: PartyId) {
  const others = (parties: Party[]) => parties.filter(({ party_id }) => party_id !== id)
  const { partyMap } = state
  partyMap.myParties = { ...partyMap.myParties, hosted_parties: others(partyMap.myParties.hosted_parties) }
  partyMap.searchResults = others(partyMap.searchResults)
  state.favoriteParties = others(state.favoriteParties)
  state.savedPartiesPreview = others(state.savedPartiesPreview)
  if (state.selectedParty?.party_id === id) closePartyModal()
}

export async function confirmDeleteParty(id: PartyId) {
  const isMeant = await isSure(
    'Delete Party',
    'Are you sure you want to delete this party? This action cannot be undone.',
  )
  if (!isMeant) return
  if (!storedToken()) return window.NavigationUtils?.redirectToLogin()
  async function run() {
    await remove(id)
    forget(id)
    window.ToastUtils?.show('Party deleted successfully', 'success')
  }
  await once('delete', id, run, 'Error deleting party')
}
